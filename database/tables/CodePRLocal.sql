-- Local taxes.
IF OBJECT_ID('dbo.CodePRLocal', 'U') IS NULL
CREATE TABLE dbo.CodePRLocal (
    Code        varchar(20) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodePRLocal PRIMARY KEY (Code)
)
GO
