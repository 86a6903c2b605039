-- Titles of company officers.
IF OBJECT_ID('dbo.CodeABLTitle', 'U') IS NULL
CREATE TABLE dbo.CodeABLTitle (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeABLTitle PRIMARY KEY (Code)
)
GO
