-- Months.
IF OBJECT_ID('dbo.IO_Month', 'U') IS NULL
CREATE TABLE dbo.IO_Month (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_Month PRIMARY KEY (Code)
)
GO
