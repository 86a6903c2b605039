-- Checks of the payroll run that is being calculated. Advance lifts a net pay below zero; the employee owes it
-- afterwards.
IF OBJECT_ID('dbo.PR_WORK_BUILD_CHECK', 'U') IS NULL
CREATE TABLE dbo.PR_WORK_BUILD_CHECK (
    PRTaxGroupKey nvarchar(15) NOT NULL,
    EmployeeKey   char(8) NOT NULL,
    Earnings      money NOT NULL DEFAULT 0,
    Taxes         money NOT NULL DEFAULT 0,
    EIC           money NOT NULL DEFAULT 0,
    Advance       money NOT NULL DEFAULT 0,
    ADE           money NOT NULL DEFAULT 0,
    ForCreditors  money NOT NULL DEFAULT 0,
    Net           money NOT NULL DEFAULT 0,
    CONSTRAINT PK_PR_WORK_BUILD_CHECK PRIMARY KEY (EmployeeKey, PRTaxGroupKey)
)
GO
