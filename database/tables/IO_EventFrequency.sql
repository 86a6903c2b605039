-- How often an event takes place.
IF OBJECT_ID('dbo.IO_EventFrequency', 'U') IS NULL
CREATE TABLE dbo.IO_EventFrequency (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_EventFrequency PRIMARY KEY (Code)
)
GO
