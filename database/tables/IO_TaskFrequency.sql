-- How often a task comes up.
IF OBJECT_ID('dbo.IO_TaskFrequency', 'U') IS NULL
CREATE TABLE dbo.IO_TaskFrequency (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_TaskFrequency PRIMARY KEY (Code)
)
GO
