-- Formats of custom queries.
IF OBJECT_ID('dbo.CodeQueryFormat', 'U') IS NULL
CREATE TABLE dbo.CodeQueryFormat (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeQueryFormat PRIMARY KEY (Code)
)
GO
