-- Taxes of the payroll run that is being calculated.
IF OBJECT_ID('dbo.PR_WORK_BUILD_TAX_ENGINE', 'U') IS NULL
CREATE TABLE dbo.PR_WORK_BUILD_TAX_ENGINE (
    EMGROUPKEY        nvarchar(50) NULL,
    PRTaxGroupKey     nvarchar(15) NULL,
    EmployeeKey       char(8) NULL,
    DeductionKey      nvarchar(20) NULL,
    Responsible       char(1) NULL,
    DeductionAmount   money NULL,
    Earnings          money NULL,
    EarningsTaxable   money NULL,
    EarningsUsed      money NULL,
    Comment50         nvarchar(255) NULL,
    LINEKEY           int NULL,
    MAGMEDIA01        nvarchar(20) NULL,
    BRANCHKEY         nvarchar(8) NULL,
    TimecardDetailKey int NULL,
    WeekEnding        datetime NULL,
    corporation       nvarchar(15) NULL,
    department        nvarchar(15) NULL,
    NumberOfPeriods   int NULL
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_WORK_BUILD_TAX_ENGINE_EmployeeKey')
CREATE INDEX IX_PR_WORK_BUILD_TAX_ENGINE_EmployeeKey ON dbo.PR_WORK_BUILD_TAX_ENGINE (EmployeeKey, PRTaxGroupKey)
GO
