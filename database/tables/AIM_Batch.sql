-- Timecard batches. BatchType: C career, T temporary, I imported, W web.
IF OBJECT_ID('dbo.AIM_Batch', 'U') IS NULL
CREATE TABLE dbo.AIM_Batch (
    BatchKey               int IDENTITY(1,1) NOT NULL,
    BatchType              char(1) NOT NULL DEFAULT 'T',
    PayrollStatus          nvarchar(3) NOT NULL DEFAULT '0',
    BillingStatus          nvarchar(3) NOT NULL DEFAULT '0',
    Comment                nvarchar(50) NULL,
    ProfitCenterKey        nvarchar(8) NULL,
    Frequency              nvarchar(10) NULL,
    InvoiceDate            datetime NULL,
    LastWeekEnding         datetime NULL,
    TransactionCount       int NOT NULL DEFAULT 0,
    CertifiedBatch         bit NOT NULL DEFAULT 0,
    ApprovedForPayrollSPID int NULL,
    ApprovedForBillingSPID int NULL,
    PayrollBatchKey        int NULL,
    InvoiceBatchKey        int NULL,
    CreateUser             nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CreateDateTime         datetime NOT NULL DEFAULT GETDATE(),
    IsArchived             bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_AIM_Batch PRIMARY KEY (BatchKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_Batch_PayrollStatus')
CREATE INDEX IX_AIM_Batch_PayrollStatus ON dbo.AIM_Batch (PayrollStatus)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_AIM_Batch_BillingStatus')
CREATE INDEX IX_AIM_Batch_BillingStatus ON dbo.AIM_Batch (BillingStatus)
GO
