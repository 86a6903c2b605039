-- Deductions of the outside payroll system.
IF OBJECT_ID('dbo.CodePRDeduction', 'U') IS NULL
CREATE TABLE dbo.CodePRDeduction (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRDeduction PRIMARY KEY (Code)
)
GO
