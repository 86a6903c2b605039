-- Titles of company officers.
IF OBJECT_ID('dbo.CodeABLTitle', 'U') IS NULL
CREATE TABLE dbo.CodeABLTitle (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeABLTitle PRIMARY KEY (Code)
)
GO
