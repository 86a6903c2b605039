-- What is known of a competitor.
IF OBJECT_ID('dbo.IO_CompetitorInformation', 'U') IS NULL
CREATE TABLE dbo.IO_CompetitorInformation (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_CompetitorInformation PRIMARY KEY (Code)
)
GO
