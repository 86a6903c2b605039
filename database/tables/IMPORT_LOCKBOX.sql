-- Payments as the bank reported them; they outlive changes of the payment itself.
IF OBJECT_ID('dbo.IMPORT_LOCKBOX', 'U') IS NULL
CREATE TABLE dbo.IMPORT_LOCKBOX (
    document_id         char(15) NOT NULL,
    batch_id            int NULL,
    primary_billing_id  char(8) NULL,
    document_date       datetime NULL,
    Checkbook           nvarchar(20) NULL,
    AmountOriginal      money NULL DEFAULT 0,
    AmountTransfer      money NULL DEFAULT 0,
    Corporation         int NULL,
    Department          int NULL,
    Reason_ID           int NULL,
    reserve_line        int NULL,
    to_line_acct        int NULL,
    APPLIED_DOCUMENT_ID char(15) NULL,
    CONSTRAINT PK_IMPORT_LOCKBOX PRIMARY KEY (document_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_IMPORT_LOCKBOX_batch_id')
CREATE INDEX IX_IMPORT_LOCKBOX_batch_id ON dbo.IMPORT_LOCKBOX (batch_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_IMPORT_LOCKBOX_APPLIED_DOCUMENT_ID')
CREATE INDEX IX_IMPORT_LOCKBOX_APPLIED_DOCUMENT_ID ON dbo.IMPORT_LOCKBOX (APPLIED_DOCUMENT_ID)
GO
