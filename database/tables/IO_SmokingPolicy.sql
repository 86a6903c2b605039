-- Smoking at a place of work.
IF OBJECT_ID('dbo.IO_SmokingPolicy', 'U') IS NULL
CREATE TABLE dbo.IO_SmokingPolicy (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_SmokingPolicy PRIMARY KEY (Code)
)
GO
