-- Payables documents of open batches. Credit memos and payments have negative amounts.
IF OBJECT_ID('dbo.AP_PENDING_DOCUMENT', 'U') IS NULL
CREATE TABLE dbo.AP_PENDING_DOCUMENT (
    document_id      int IDENTITY(1,1) NOT NULL,
    batch_id         int NULL,
    TAX_GROUP        nvarchar(15) NULL,
    branch_id        nvarchar(8) NULL,
    Vendor_ID        char(8) NULL,
    document_type    char(3) NULL,
    document_date    datetime NULL,
    Amount           money NULL DEFAULT 0,
    on_hold          bit NOT NULL DEFAULT 0,
    Description      nvarchar(50) NULL,
    document_number  nvarchar(25) NULL,
    address_id       int NULL,
    discount_terms   nvarchar(10) NULL,
    due_date         datetime NULL,
    discount_date    datetime NULL,
    discount_amount  money NULL DEFAULT 0,
    po_number        nvarchar(50) NULL,
    pay_checkbook    nvarchar(20) NULL,
    pay_check_number int NULL,
    PAY_CREDIT_CARD  nvarchar(20) NULL,
    CONSTRAINT PK_AP_PENDING_DOCUMENT PRIMARY KEY (document_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_PENDING_DOCUMENT_batch_id')
CREATE INDEX IX_AP_PENDING_DOCUMENT_batch_id ON dbo.AP_PENDING_DOCUMENT (batch_id)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AP_PENDING_DOCUMENT_Vendor_ID')
CREATE INDEX IX_AP_PENDING_DOCUMENT_Vendor_ID ON dbo.AP_PENDING_DOCUMENT (Vendor_ID)
GO
