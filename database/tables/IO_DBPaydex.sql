-- Payment records of credit reports.
IF OBJECT_ID('dbo.IO_DBPaydex', 'U') IS NULL
CREATE TABLE dbo.IO_DBPaydex (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_DBPaydex PRIMARY KEY (Code)
)
GO
