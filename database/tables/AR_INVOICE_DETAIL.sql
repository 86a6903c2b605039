-- Lines of an invoice.
IF OBJECT_ID('dbo.AR_INVOICE_DETAIL', 'U') IS NULL
CREATE TABLE dbo.AR_INVOICE_DETAIL (
    DocumentKey          char(15) NOT NULL,
    SequenceKey          int NOT NULL,
    BranchKey            varchar(8) NULL,
    TimecardDetailKey    int NULL,
    EmployeeKey          char(8) NULL,
    EmployeeName         varchar(101) NULL,
    AssignmentKey        char(8) NULL,
    OrderKey             char(8) NULL,
    DivisionKey          char(8) NULL,
    WeekEnding           datetime NULL,
    PayBillCode          varchar(10) NULL,
    JobBillCode          varchar(10) NULL,
    Description          varchar(100) NULL,
    Units                decimal(12,4) NOT NULL DEFAULT 0,
    UnitRate             money NOT NULL DEFAULT 0,
    ARAmount             money NOT NULL DEFAULT 0,
    SLSAmount            money NOT NULL DEFAULT 0,
    DiscountAmount       money NOT NULL DEFAULT 0,
    TaxAmount            money NOT NULL DEFAULT 0,
    TaxCode              varchar(15) NULL,
    discount_type        varchar(10) NULL,
    Reference            varchar(50) NULL,
    OAInvoiceField01Data varchar(50) NULL,
    OAInvoiceField02Data varchar(50) NULL,
    OAInvoiceField03Data varchar(50) NULL,
    AccountingDate       datetime NULL,
    VoidDate             datetime NULL,
    BatchKey             int NULL,
    FinanceAmount        money NOT NULL DEFAULT 0,
    TaxableAmount        money NOT NULL DEFAULT 0,
    PurchaseOrder        varchar(50) NULL,
    CONSTRAINT PK_AR_INVOICE_DETAIL PRIMARY KEY (DocumentKey, SequenceKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_DETAIL_TimecardDetailKey')
CREATE INDEX IX_AR_INVOICE_DETAIL_TimecardDetailKey ON dbo.AR_INVOICE_DETAIL (TimecardDetailKey)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AR_INVOICE_DETAIL_AssignmentKey')
CREATE INDEX IX_AR_INVOICE_DETAIL_AssignmentKey ON dbo.AR_INVOICE_DETAIL (AssignmentKey)
GO
