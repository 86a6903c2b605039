-- How busy a place of work is.
IF OBJECT_ID('dbo.IO_ActivityLevel', 'U') IS NULL
CREATE TABLE dbo.IO_ActivityLevel (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ActivityLevel PRIMARY KEY (Code)
)
GO
