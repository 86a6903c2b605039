-- Lines of an invoice.
IF OBJECT_ID('dbo.AR_INVOICE_DETAIL', 'U') IS NULL
CREATE TABLE dbo.AR_INVOICE_DETAIL (
    DocumentKey          char(15) NOT NULL,
    SequenceKey          int NOT NULL,
    BranchKey            nvarchar(8) NULL,
    TimecardDetailKey    int NULL,
    EmployeeKey          char(8) NULL,
    EmployeeName         nvarchar(101) NULL,
    AssignmentKey        char(8) NULL,
    OrderKey             char(8) NULL,
    DivisionKey          char(8) NULL,
    WeekEnding           datetime NULL,
    PayBillCode          nvarchar(10) NULL,
    JobBillCode          nvarchar(10) NULL,
    Description          nvarchar(100) NULL,
    Units                decimal(12,4) NOT NULL DEFAULT 0,
    UnitRate             money NOT NULL DEFAULT 0,
    ARAmount             money NOT NULL DEFAULT 0,
    SLSAmount            money NOT NULL DEFAULT 0,
    DiscountAmount       money NOT NULL DEFAULT 0,
    TaxAmount            money NOT NULL DEFAULT 0,
    TaxCode              nvarchar(15) NULL,
    discount_type        nvarchar(10) NULL,
    Reference            nvarchar(50) NULL,
    OAInvoiceField01Data nvarchar(50) NULL,
    OAInvoiceField02Data nvarchar(50) NULL,
    OAInvoiceField03Data nvarchar(50) NULL,
    AccountingDate       datetime NULL,
    VoidDate             datetime NULL,
    BatchKey             int NULL,
    FinanceAmount        money NOT NULL DEFAULT 0,
    TaxableAmount        money NOT NULL DEFAULT 0,
    PurchaseOrder        nvarchar(50) NULL,
    IsRefused            bit NOT NULL DEFAULT 0, -- void by itself: the customer doesn't pay for these hours
    IsVoidWithPay        bit NOT NULL DEFAULT 0, -- the paycheck of these hours was void with it, or later
    CONSTRAINT PK_AR_INVOICE_DETAIL PRIMARY KEY (DocumentKey, SequenceKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_DETAIL_TimecardDetailKey')
CREATE INDEX IX_AR_INVOICE_DETAIL_TimecardDetailKey ON dbo.AR_INVOICE_DETAIL (TimecardDetailKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_DETAIL_AssignmentKey')
CREATE INDEX IX_AR_INVOICE_DETAIL_AssignmentKey ON dbo.AR_INVOICE_DETAIL (AssignmentKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_DETAIL_AccountingDate')
CREATE INDEX IX_AR_INVOICE_DETAIL_AccountingDate ON dbo.AR_INVOICE_DETAIL (AccountingDate)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_DETAIL_VoidDate')
CREATE INDEX IX_AR_INVOICE_DETAIL_VoidDate ON dbo.AR_INVOICE_DETAIL (VoidDate)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_DETAIL_BatchKey')
CREATE INDEX IX_AR_INVOICE_DETAIL_BatchKey ON dbo.AR_INVOICE_DETAIL (BatchKey)
GO
