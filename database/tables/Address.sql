-- Payment addresses of vendors.
IF OBJECT_ID('dbo.Address', 'U') IS NULL
CREATE TABLE dbo.Address (
    address_id     int IDENTITY(1,1) NOT NULL,
    Vendor_ID      char(8) NULL,
    Description    nvarchar(50) NULL,
    Address1       nvarchar(50) NULL,
    Address2       nvarchar(50) NULL,
    PostalCodePlus nvarchar(4) NULL,
    GeoLocationKey int NULL,
    CONSTRAINT PK_Address PRIMARY KEY (address_id)
)
GO
IF NOT EXISTS (SELECT * FROM sysindexes WHERE name = 'IX_Address_Vendor_ID')
CREATE INDEX IX_Address_Vendor_ID ON dbo.Address (Vendor_ID)
GO
