-- Brackets of each tax, by date. Origin: the file of figures, or GIVEN for what PR_DEDUCTION_TABLE got last.
IF OBJECT_ID('dbo.PR_TAX_FIGURE_TABLE', 'U') IS NULL
CREATE TABLE dbo.PR_TAX_FIGURE_TABLE (
    Origin        nvarchar(40) NOT NULL,
    DeductionKey  nvarchar(20) NOT NULL,
    TableType     nvarchar(30) NOT NULL,
    Filing        nvarchar(10) NOT NULL,
    BracketAmount money NOT NULL DEFAULT 0,
    BaseAmount    money NOT NULL DEFAULT 0,
    ExcessPercent decimal(9,5) NOT NULL DEFAULT 0,
    ExcessAmount  money NOT NULL DEFAULT 0,
    DateFrom      datetime NULL,
    DateTo        datetime NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_TAX_FIGURE_TABLE_DeductionKey')
CREATE INDEX IX_PR_TAX_FIGURE_TABLE_DeductionKey ON dbo.PR_TAX_FIGURE_TABLE (DeductionKey, TableType, Filing)
GO
