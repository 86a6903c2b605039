-- How employees get to work.
IF OBJECT_ID('dbo.IO_Transportation', 'U') IS NULL
CREATE TABLE dbo.IO_Transportation (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_Transportation PRIMARY KEY (Code)
)
GO
