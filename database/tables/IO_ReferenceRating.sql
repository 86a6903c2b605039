-- Ratings of references.
IF OBJECT_ID('dbo.IO_ReferenceRating', 'U') IS NULL
CREATE TABLE dbo.IO_ReferenceRating (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_IO_ReferenceRating PRIMARY KEY (Code)
)
GO
