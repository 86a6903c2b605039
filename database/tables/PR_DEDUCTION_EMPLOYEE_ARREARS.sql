-- Deductions that could not be taken in full and are still owed.
IF OBJECT_ID('dbo.PR_DEDUCTION_EMPLOYEE_ARREARS', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_EMPLOYEE_ARREARS (
    ArrearsKey    int IDENTITY(1,1) NOT NULL,
    EmployeeKey   char(8) NOT NULL,
    PRTaxGroupKey nvarchar(15) NULL,
    DeductionKey  nvarchar(20) NOT NULL,
    WeekEnding    datetime NULL,
    Amount        money NOT NULL DEFAULT 0,
    Balance       money NOT NULL DEFAULT 0,
    PRHistoryKey  int NULL,
    CONSTRAINT PK_PR_DEDUCTION_EMPLOYEE_ARREARS PRIMARY KEY (ArrearsKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_DEDUCTION_EMPLOYEE_ARREARS_EmployeeKey')
CREATE INDEX IX_PR_DEDUCTION_EMPLOYEE_ARREARS_EmployeeKey ON dbo.PR_DEDUCTION_EMPLOYEE_ARREARS (EmployeeKey, DeductionKey)
GO
