-- Posted receivables: three letters (IVC invoice, DRM and CRM memos, FIN finance charge, PMT payment) and twelve
-- digits.
IF OBJECT_ID('dbo.AR_DOCUMENT', 'U') IS NULL
CREATE TABLE dbo.AR_DOCUMENT (
    DocumentKey         char(15) NOT NULL,
    BillingProfileKey   char(8) NOT NULL,
    CustomerKey         char(8) NULL,
    tax_group           nvarchar(15) NULL, -- the company that it belongs to, also when the profile's branch moves later
    BatchKey            int NULL,
    DocumentDate        datetime NULL,
    DueDate             datetime NULL,
    Reference           nvarchar(256) NULL,
    Amount              money NOT NULL DEFAULT 0,
    AmountBalance       money NOT NULL DEFAULT 0,
    VoidDate            datetime NULL,
    WriteOffAmount      money NOT NULL DEFAULT 0,
    IsWriteOffRecovered bit NOT NULL DEFAULT 0,
    PaidDate            datetime NULL,
    CreateDateTime      datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_AR_DOCUMENT PRIMARY KEY (DocumentKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_DOCUMENT_BillingProfileKey')
CREATE INDEX IX_AR_DOCUMENT_BillingProfileKey ON dbo.AR_DOCUMENT (BillingProfileKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_DOCUMENT_CustomerKey')
CREATE INDEX IX_AR_DOCUMENT_CustomerKey ON dbo.AR_DOCUMENT (CustomerKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_DOCUMENT_BatchKey')
CREATE INDEX IX_AR_DOCUMENT_BatchKey ON dbo.AR_DOCUMENT (BatchKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_DOCUMENT_DocumentDate')
CREATE INDEX IX_AR_DOCUMENT_DocumentDate ON dbo.AR_DOCUMENT (DocumentDate)
GO
