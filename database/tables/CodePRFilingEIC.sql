-- Filing statuses of the earned-income credit.
IF OBJECT_ID('dbo.CodePRFilingEIC', 'U') IS NULL
CREATE TABLE dbo.CodePRFilingEIC (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRFilingEIC PRIMARY KEY (Code)
)
GO
