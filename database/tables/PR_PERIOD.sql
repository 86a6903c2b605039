-- Payroll periods.
IF OBJECT_ID('dbo.PR_PERIOD', 'U') IS NULL
CREATE TABLE dbo.PR_PERIOD (
    PeriodKey     int IDENTITY(1,1) NOT NULL,
    PRTaxGroupKey nvarchar(15) NOT NULL,
    Frequency     nvarchar(10) NOT NULL DEFAULT 'W',
    DateBegin     datetime NOT NULL,
    DateEnd       datetime NOT NULL,
    CheckDate     datetime NULL,
    IsClosed      bit NOT NULL DEFAULT 0,
    BatchKey      int NULL,
    CONSTRAINT PK_PR_PERIOD PRIMARY KEY (PeriodKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_PERIOD_PRTaxGroupKey')
CREATE UNIQUE INDEX IX_PR_PERIOD_PRTaxGroupKey ON dbo.PR_PERIOD (PRTaxGroupKey, Frequency, DateEnd)
GO
