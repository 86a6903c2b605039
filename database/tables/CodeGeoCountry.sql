-- Countries.
IF OBJECT_ID('dbo.CodeGeoCountry', 'U') IS NULL
CREATE TABLE dbo.CodeGeoCountry (
    Code        varchar(10) NOT NULL,
    Description varchar(60) NULL,
    IsDefault   bit NOT NULL DEFAULT 0,
    CONSTRAINT PK_CodeGeoCountry PRIMARY KEY (Code)
)
GO
