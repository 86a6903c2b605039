-- Local taxes.
IF OBJECT_ID('dbo.CodePRLocal', 'U') IS NULL
CREATE TABLE dbo.CodePRLocal (
    Code        nvarchar(20) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRLocal PRIMARY KEY (Code)
)
GO
