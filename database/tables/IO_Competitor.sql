-- Competitors.
IF OBJECT_ID('dbo.IO_Competitor', 'U') IS NULL
CREATE TABLE dbo.IO_Competitor (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_Competitor PRIMARY KEY (Code)
)
GO
