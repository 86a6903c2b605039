-- Batches of receivables, payables, payroll and bank work. Status: O open, A approved, C closed.
IF OBJECT_ID('dbo.Batch', 'U') IS NULL
CREATE TABLE dbo.Batch (
    BatchKey         int IDENTITY(1,1) NOT NULL,
    Type             nvarchar(20) NOT NULL,
    Status           char(1) NOT NULL DEFAULT 'O',
    Comment          nvarchar(256) NULL,
    PRTaxGroupKey    nvarchar(15) NULL,
    BranchKey        nvarchar(8) NULL,
    CreateUser       nvarchar(36) NULL DEFAULT LEFT(SYSTEM_USER, 36),
    CreateDateTime   datetime NOT NULL DEFAULT GETDATE(),
    ApprovedUser     nvarchar(36) NULL,
    ApprovedDateTime datetime NULL,
    PostedDateTime   datetime NULL,
    CheckoutSPID     int NULL,
    CONSTRAINT PK_Batch PRIMARY KEY (BatchKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Batch_Type')
CREATE INDEX IX_Batch_Type ON dbo.Batch (Type, Status)
GO
