-- Invoices: names and addresses stay as they were when the customer got it (INVOICE_UNSENT).
IF OBJECT_ID('dbo.AR_INVOICE', 'U') IS NULL
CREATE TABLE dbo.AR_INVOICE (
    DocumentKey       char(15) NOT NULL,
    BATCHKEY          int NULL,
    BillingProfileKey char(8) NOT NULL,
    CustomerKey       char(8) NULL,
    PRTaxGroupKey     nvarchar(15) NULL,
    BPTemplateCode    nvarchar(10) NULL,
    BPContactName     nvarchar(50) NULL,
    BPName            nvarchar(103) NULL,
    BPAddress1        nvarchar(50) NULL,
    BPAddress2        nvarchar(50) NULL,
    BPCity            nvarchar(50) NULL,
    BPStateCode       nvarchar(4) NULL,
    BPPostalCode      nvarchar(10) NULL,
    PurchaseOrder     nvarchar(50) NULL,
    TermsCode         nvarchar(20) NULL,
    TermsDays         int NULL, -- of the discount for early payment
    TermsPercent      decimal(9,4) NULL,
    DocumentDate      datetime NULL,
    DueDate           datetime NULL,
    Amount            money NOT NULL DEFAULT 0,
    SalesAmount       money NOT NULL DEFAULT 0,
    DiscountAmount    money NOT NULL DEFAULT 0,
    TaxAmount         money NOT NULL DEFAULT 0,
    IsPrintNeeded     int NOT NULL DEFAULT 0,
    PrintDate         datetime NULL,
    ReprintDate       datetime NULL,
    RevisedDate       datetime NULL, -- of the last change since the customer has it
    CONSTRAINT PK_AR_INVOICE PRIMARY KEY (DocumentKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_BATCHKEY')
CREATE INDEX IX_AR_INVOICE_BATCHKEY ON dbo.AR_INVOICE (BATCHKEY)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_BillingProfileKey')
CREATE INDEX IX_AR_INVOICE_BillingProfileKey ON dbo.AR_INVOICE (BillingProfileKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_CustomerKey')
CREATE INDEX IX_AR_INVOICE_CustomerKey ON dbo.AR_INVOICE (CustomerKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_IsPrintNeeded')
CREATE INDEX IX_AR_INVOICE_IsPrintNeeded ON dbo.AR_INVOICE (IsPrintNeeded)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_DocumentDate')
CREATE INDEX IX_AR_INVOICE_DocumentDate ON dbo.AR_INVOICE (DocumentDate)
GO
