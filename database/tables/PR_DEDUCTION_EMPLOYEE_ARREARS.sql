-- Deductions that a check could not bear in full, and payroll advances. Amount is what the check left owing, Balance what
-- no later one has paid; below zero it is owed to the employee, for the check was voided meanwhile.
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
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_DEDUCTION_EMPLOYEE_ARREARS_PRHistoryKey')
CREATE INDEX IX_PR_DEDUCTION_EMPLOYEE_ARREARS_PRHistoryKey ON dbo.PR_DEDUCTION_EMPLOYEE_ARREARS (PRHistoryKey)
GO
