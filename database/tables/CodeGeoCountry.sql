-- Countries.
IF OBJECT_ID('dbo.CodeGeoCountry', 'U') IS NULL
CREATE TABLE dbo.CodeGeoCountry (
    Code        nvarchar(10) NOT NULL,
    Description nvarchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeGeoCountry PRIMARY KEY (Code)
)
GO
