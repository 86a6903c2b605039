-- Competitors.
IF OBJECT_ID('dbo.IO_Competitor', 'U') IS NULL
CREATE TABLE dbo.IO_Competitor (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_Competitor PRIMARY KEY (Code)
)
GO
