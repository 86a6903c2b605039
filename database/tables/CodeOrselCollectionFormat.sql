-- How web timecards are collected.
IF OBJECT_ID('dbo.CodeOrselCollectionFormat', 'U') IS NULL
CREATE TABLE dbo.CodeOrselCollectionFormat (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeOrselCollectionFormat PRIMARY KEY (Code)
)
GO
