IF OBJECT_ID('dbo.JexEM_SAVE_POSTALCODE', 'P') IS NOT NULL DROP PROCEDURE dbo.JexEM_SAVE_POSTALCODE
GO
-- Saves a place with its postal code; without a key it is a new one.
CREATE PROCEDURE dbo.JexEM_SAVE_POSTALCODE @GeoLocationKey int = NULL, @PostalCode nvarchar(10) = NULL,
  @City nvarchar(50) = NULL, @State nvarchar(4) = NULL, @County nvarchar(10) = NULL, @Country nvarchar(10) = NULL AS
SET NOCOUNT ON
IF ISNULL(@GeoLocationKey, 0) = 0
  INSERT INTO dbo.CodeGeoLocation (PostalCode, City, StateCode, County, Country)
  VALUES (@PostalCode, @City, @State, @County, @Country)
ELSE
  UPDATE dbo.CodeGeoLocation
  SET PostalCode = @PostalCode, City = @City, StateCode = @State, County = @County, Country = @Country
  WHERE GeoLocationKey = @GeoLocationKey
GO
