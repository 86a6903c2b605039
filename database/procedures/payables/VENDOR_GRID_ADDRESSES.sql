IF OBJECT_ID('dbo.VENDOR_GRID_ADDRESSES', 'P') IS NOT NULL DROP PROCEDURE dbo.VENDOR_GRID_ADDRESSES
GO
-- Payment addresses of a vendor.
CREATE PROCEDURE dbo.VENDOR_GRID_ADDRESSES @sort nvarchar(100) = '1', @vendor char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT A.Description, A.Address1, A.Address2, L.City, L.StateCode AS State, L.PostalCode, A.PostalCodePlus,
  A.GeoLocationKey, A.address_id
INTO #rows
FROM dbo.Address A
LEFT JOIN dbo.CodeGeoLocation L ON L.GeoLocationKey = A.GeoLocationKey
WHERE A.Vendor_ID = @vendor
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
