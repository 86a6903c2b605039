-- Genders as payroll reports name them.
IF OBJECT_ID('dbo.CodePRGender', 'U') IS NULL
CREATE TABLE dbo.CodePRGender (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRGender PRIMARY KEY (Code)
)
GO
