-- How often performance is asked for.
IF OBJECT_ID('dbo.IO_PerformanceFrequency', 'U') IS NULL
CREATE TABLE dbo.IO_PerformanceFrequency (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_PerformanceFrequency PRIMARY KEY (Code)
)
GO
