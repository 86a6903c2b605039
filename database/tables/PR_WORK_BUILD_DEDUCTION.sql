-- Deductions before tax of the payroll run that is being calculated, shared over the timecard lines that bear them.
IF OBJECT_ID('dbo.PR_WORK_BUILD_DEDUCTION', 'U') IS NULL
CREATE TABLE dbo.PR_WORK_BUILD_DEDUCTION (
    PRTaxGroupKey     nvarchar(15) NOT NULL,
    EmployeeKey       char(8) NOT NULL,
    DeductionKey      nvarchar(20) NOT NULL,
    TimecardDetailKey int NOT NULL,
    Amount            money NOT NULL DEFAULT 0,
    CONSTRAINT PK_PR_WORK_BUILD_DEDUCTION PRIMARY KEY (TimecardDetailKey, DeductionKey)
)
GO
