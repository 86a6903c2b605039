-- The pay period to which each week of the payroll run belongs (PR_BUILD_PERIOD). What one period pays is taxed
-- together, and the law leaves people a part of it. PaidWeek: the last week of it that is paid now.
IF OBJECT_ID('dbo.PR_WORK_BUILD_PERIOD', 'U') IS NULL
CREATE TABLE dbo.PR_WORK_BUILD_PERIOD (
    EmployeeKey   char(8) NOT NULL,
    PRTaxGroupKey nvarchar(15) NOT NULL,
    WeekEnding    datetime NOT NULL,
    Frequency     nchar(1) NOT NULL,
    FirstDay      datetime NOT NULL,
    LastDay       datetime NOT NULL,
    PaidWeek      datetime NOT NULL,
    CONSTRAINT PK_PR_WORK_BUILD_PERIOD PRIMARY KEY (EmployeeKey, PRTaxGroupKey, WeekEnding)
)
GO
