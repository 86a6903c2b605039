-- Vendor payments that go out in a bank file, and the account to which they went: a void takes them back from there.
IF OBJECT_ID('dbo.VENDORACH', 'U') IS NULL
CREATE TABLE dbo.VENDORACH (
    DOCUMENT_ID      int NOT NULL,
    Batch_id         int NULL,
    ACHTRANBATCHKEY  int NULL,
    VoidTranBatchKey int NULL,
    BankRTN          nvarchar(9) NULL,
    AccountNumber    nvarchar(17) NULL,
    BankAccountType  char(1) NULL,
    CONSTRAINT PK_VENDORACH PRIMARY KEY (DOCUMENT_ID)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_VENDORACH_Batch_id')
CREATE INDEX IX_VENDORACH_Batch_id ON dbo.VENDORACH (Batch_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_VENDORACH_ACHTRANBATCHKEY')
CREATE INDEX IX_VENDORACH_ACHTRANBATCHKEY ON dbo.VENDORACH (ACHTRANBATCHKEY)
GO
