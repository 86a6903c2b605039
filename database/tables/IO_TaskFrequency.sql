-- How often a task comes up.
IF OBJECT_ID('dbo.IO_TaskFrequency', 'U') IS NULL
CREATE TABLE dbo.IO_TaskFrequency (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_TaskFrequency PRIMARY KEY (Code)
)
GO
