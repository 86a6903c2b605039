-- Job categories of the equal-opportunity report.
IF OBJECT_ID('dbo.CodeEEOCJobCategory', 'U') IS NULL
CREATE TABLE dbo.CodeEEOCJobCategory (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    IsJexOnly   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeEEOCJobCategory PRIMARY KEY (Code)
)
GO
