-- Cities with their postal code and county. A code may stand for several.
IF OBJECT_ID('dbo.CodeGeoLocation', 'U') IS NULL
CREATE TABLE dbo.CodeGeoLocation (
    GeoLocationKey    int IDENTITY(1,1) NOT NULL,
    City              nvarchar(50) NOT NULL,
    StateCode         nvarchar(4) NULL,
    PostalCode        nvarchar(10) NOT NULL,
    County            nvarchar(10) NULL,
    Country           nvarchar(10) NULL,
    VertexIsValidated bit NOT NULL DEFAULT 0,
    Latitude          decimal(6,2) NULL,
    Longitude         decimal(6,2) NULL,
    CONSTRAINT PK_CodeGeoLocation PRIMARY KEY (GeoLocationKey)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CodeGeoLocation_PostalCode')
CREATE INDEX IX_CodeGeoLocation_PostalCode ON dbo.CodeGeoLocation (PostalCode)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_CodeGeoLocation_City')
CREATE INDEX IX_CodeGeoLocation_City ON dbo.CodeGeoLocation (City, StateCode)
GO
