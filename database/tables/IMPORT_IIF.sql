-- Hours of an imported timecard file. LineNumber: where the line stands in it.
IF OBJECT_ID('dbo.IMPORT_IIF', 'U') IS NULL
CREATE TABLE dbo.IMPORT_IIF (
    ImportKey        int IDENTITY(1,1) NOT NULL,
    AssignmentKey    char(8) NULL,
    PayBillCode      nvarchar(10) NULL,
    Units            decimal(9,4) NOT NULL DEFAULT 0,
    WeekEnding       datetime NULL,
    TransactionType  nvarchar(50) NULL,
    PayRateOverride  money NULL,
    BillRateOverride money NULL,
    Reference        nvarchar(50) NULL,
    LineNumber       int NULL,
    CONSTRAINT PK_IMPORT_IIF PRIMARY KEY (ImportKey)
)
GO
