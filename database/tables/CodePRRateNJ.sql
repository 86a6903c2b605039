-- New Jersey: rate tables.
IF OBJECT_ID('dbo.CodePRRateNJ', 'U') IS NULL
CREATE TABLE dbo.CodePRRateNJ (
    Code        nvarchar(50) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRRateNJ PRIMARY KEY (Code)
)
GO
