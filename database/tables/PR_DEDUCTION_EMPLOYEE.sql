-- Standing deductions of an employee.
IF OBJECT_ID('dbo.PR_DEDUCTION_EMPLOYEE', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_EMPLOYEE (
    PRTaxGroupKey  nvarchar(15) NOT NULL,
    EmployeeKey    char(8) NOT NULL,
    DeductionKey   nvarchar(20) NOT NULL,
    Level01Limit   money NULL DEFAULT 0,
    Level01Amount  money NULL DEFAULT 0,
    Level01Percent decimal(15,4) NULL DEFAULT 0,
    Level02Limit   money NULL DEFAULT 0,
    Level02Amount  money NULL DEFAULT 0,
    Level02Percent decimal(15,4) NULL DEFAULT 0,
    Level03Limit   money NULL DEFAULT 0,
    Level03Amount  money NULL DEFAULT 0,
    Level03Percent decimal(15,4) NULL DEFAULT 0,
    Level04Limit   money NULL DEFAULT 0,
    Level04Amount  money NULL DEFAULT 0,
    Level04Percent decimal(15,4) NULL DEFAULT 0,
    Level05Limit   money NULL DEFAULT 0,
    Level05Amount  money NULL DEFAULT 0,
    Level05Percent decimal(15,4) NULL DEFAULT 0,
    Level06Limit   money NULL DEFAULT 0,
    Level06Amount  money NULL DEFAULT 0,
    Level06Percent decimal(15,4) NULL DEFAULT 0,
    Comment50      nvarchar(50) NULL,
    APVENDORKEY    char(8) NULL,
    APREFERENCE    nvarchar(30) NULL,
    cost_monthly   money NULL DEFAULT 0,
    IsMasterCopied bit NOT NULL DEFAULT 0,
    IsActive       bit NOT NULL DEFAULT 1,
    IsProrated     bit NOT NULL DEFAULT 0,
    Frequency      nvarchar(10) NULL,
    LimitCheck     money NULL DEFAULT 0,
    IsTrackArrears bit NOT NULL DEFAULT 0,
    MaximumYTD     money NULL DEFAULT 0,
    MaximumLTD     money NULL DEFAULT 0,
    DateBegin      datetime NULL,
    DateEnd        datetime NULL,
    Sequence       int NULL DEFAULT 0,
    LeaveMinimum   money NULL DEFAULT 0,
    FormerCheckKey int NOT NULL DEFAULT 0, -- the last check that was there when another debt began
    CONSTRAINT PK_PR_DEDUCTION_EMPLOYEE PRIMARY KEY (PRTaxGroupKey, EmployeeKey, DeductionKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_DEDUCTION_EMPLOYEE_EmployeeKey')
CREATE INDEX IX_PR_DEDUCTION_EMPLOYEE_EmployeeKey ON dbo.PR_DEDUCTION_EMPLOYEE (EmployeeKey)
GO
