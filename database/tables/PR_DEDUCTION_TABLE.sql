-- Brackets of a tax. Rows are inserted by position: exactly these seven columns.
IF OBJECT_ID('dbo.PR_DEDUCTION_TABLE', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_TABLE (
    DeductionKey  nvarchar(20) NULL,
    TableType     nvarchar(30) NULL,
    FilingStatus  nvarchar(10) NULL,
    BracketAmount money NULL,
    BaseAmount    money NULL,
    ExcessPercent decimal(11,5) NULL,
    ExcessAmount  money NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_DEDUCTION_TABLE_DeductionKey')
CREATE INDEX IX_PR_DEDUCTION_TABLE_DeductionKey ON dbo.PR_DEDUCTION_TABLE (DeductionKey, TableType, FilingStatus)
GO
