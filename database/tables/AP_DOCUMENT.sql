-- Older databases numbered posted payables anew, but nothing was posted there yet.
IF COLUMNPROPERTY(OBJECT_ID('dbo.AP_DOCUMENT'), 'document_id', 'IsIdentity') = 1
IF NOT EXISTS (SELECT * FROM dbo.AP_DOCUMENT) DROP TABLE dbo.AP_DOCUMENT
GO
-- Posted payables: invoices, memos and payments. A document keeps the key that it had in AP_PENDING_DOCUMENT.
IF OBJECT_ID('dbo.AP_DOCUMENT', 'U') IS NULL
CREATE TABLE dbo.AP_DOCUMENT (
    document_id      int NOT NULL,
    BATCH_ID         int NULL,
    Vendor_ID        char(8) NULL,
    tax_group        nvarchar(15) NULL,
    branch_id        nvarchar(8) NULL,
    document_type    char(3) NULL,
    document_date    datetime NULL,
    Description      nvarchar(50) NULL,
    document_number  nvarchar(25) NULL,
    po_number        nvarchar(50) NULL,
    address_id       int NULL,
    discount_terms   nvarchar(10) NULL,
    due_date         datetime NULL,
    discount_date    datetime NULL,
    Amount           money NOT NULL DEFAULT 0,
    discount_amount  money NOT NULL DEFAULT 0,
    Balance          money NOT NULL DEFAULT 0,
    on_hold          bit NOT NULL DEFAULT 0,
    pay_checkbook    nvarchar(20) NULL,
    pay_check_number int NULL,
    PAY_CREDIT_CARD  nvarchar(20) NULL,
    Account          int NULL, -- on which it is owed; none: on that of the posting AP-PAYABLE
    Subaccount       int NULL,
    VoidDate         datetime NULL,
    create_timestamp datetime NOT NULL DEFAULT GETDATE(),
    CONSTRAINT PK_AP_DOCUMENT PRIMARY KEY (document_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_DOCUMENT_Vendor_ID')
CREATE INDEX IX_AP_DOCUMENT_Vendor_ID ON dbo.AP_DOCUMENT (Vendor_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_DOCUMENT_BATCH_ID')
CREATE INDEX IX_AP_DOCUMENT_BATCH_ID ON dbo.AP_DOCUMENT (BATCH_ID)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_DOCUMENT_due_date')
CREATE INDEX IX_AP_DOCUMENT_due_date ON dbo.AP_DOCUMENT (due_date)
GO
