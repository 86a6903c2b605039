-- Deductions that wait for a check. Origin: P of an opened period, taken with its hours; M entered by hand, taken by the
-- next check.
IF OBJECT_ID('dbo.PR_DEDUCTION_EMPLOYEE_PENDING', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_EMPLOYEE_PENDING (
    RowKey              int IDENTITY(1,1) NOT NULL,
    EmployeeKey         char(8) NULL,
    DeductionKey        nvarchar(20) NULL,
    PRTaxGroupKey       nvarchar(15) NULL,
    Origin              char(1) NULL DEFAULT 'M',
    Frequency           char(1) NULL DEFAULT 'N',
    Weekending          datetime NULL,
    Amount              money NULL DEFAULT 0,
    Comment50           nvarchar(50) NULL,
    BranchKey           nvarchar(8) NULL,
    IsTrackArrears      bit NOT NULL DEFAULT 0,
    AP_VENDOR_ID        char(8) NULL,
    AP_VENDOR_REFERENCE nvarchar(30) NULL,
    CONSTRAINT PK_PR_DEDUCTION_EMPLOYEE_PENDING PRIMARY KEY (RowKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_PR_DEDUCTION_EMPLOYEE_PENDING_EmployeeKey')
CREATE INDEX IX_PR_DEDUCTION_EMPLOYEE_PENDING_EmployeeKey ON dbo.PR_DEDUCTION_EMPLOYEE_PENDING (EmployeeKey, Weekending)
GO
