-- Formats of custom queries.
IF OBJECT_ID('dbo.CodeQueryFormat', 'U') IS NULL
CREATE TABLE dbo.CodeQueryFormat (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeQueryFormat PRIMARY KEY (Code)
)
GO
