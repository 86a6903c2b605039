-- Ratings of credit reports.
IF OBJECT_ID('dbo.IO_DBRating', 'U') IS NULL
CREATE TABLE dbo.IO_DBRating (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_DBRating PRIMARY KEY (Code)
)
GO
