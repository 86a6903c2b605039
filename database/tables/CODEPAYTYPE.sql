-- Kinds of pay.
IF OBJECT_ID('dbo.CODEPAYTYPE', 'U') IS NULL
CREATE TABLE dbo.CODEPAYTYPE (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CODEPAYTYPE PRIMARY KEY (Code)
)
GO
