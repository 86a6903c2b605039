-- Ratings of evaluations: whole numbers of equal length.
IF OBJECT_ID('dbo.IO_TamsinRating', 'U') IS NULL
CREATE TABLE dbo.IO_TamsinRating (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_TamsinRating PRIMARY KEY (Code)
)
GO
