-- Legal forms of companies.
IF OBJECT_ID('dbo.IO_BusinessEntity', 'U') IS NULL
CREATE TABLE dbo.IO_BusinessEntity (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_BusinessEntity PRIMARY KEY (Code)
)
GO
