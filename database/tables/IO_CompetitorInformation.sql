-- What is known of a competitor.
IF OBJECT_ID('dbo.IO_CompetitorInformation', 'U') IS NULL
CREATE TABLE dbo.IO_CompetitorInformation (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_CompetitorInformation PRIMARY KEY (Code)
)
GO
