-- Kinds of pay.
IF OBJECT_ID('dbo.CODEPAYTYPE', 'U') IS NULL
CREATE TABLE dbo.CODEPAYTYPE (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CODEPAYTYPE PRIMARY KEY (Code)
)
GO
