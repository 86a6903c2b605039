-- How often a deduction is taken.
IF OBJECT_ID('dbo.PR_DEDUCTION_FREQUENCY', 'U') IS NULL
CREATE TABLE dbo.PR_DEDUCTION_FREQUENCY (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(50) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_PR_DEDUCTION_FREQUENCY PRIMARY KEY (Code)
)
GO
