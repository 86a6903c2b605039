IF OBJECT_ID('dbo.PostalCodesNear') IS NOT NULL DROP FUNCTION dbo.PostalCodesNear
GO
-- Postal codes within some miles of another, which may have its four further digits: 61603-1234.
CREATE FUNCTION dbo.PostalCodesNear (@code nvarchar(10), @miles float) RETURNS TABLE AS RETURN (
SELECT DISTINCT L.PostalCode
FROM dbo.CodeGeoLocation L
JOIN (SELECT TOP 1 Latitude, Longitude FROM dbo.CodeGeoLocation
  WHERE PostalCode = LEFT(@code, CHARINDEX('-', @code + '-') - 1) AND Latitude IS NOT NULL
  ORDER BY GeoLocationKey) H
  ON L.Latitude BETWEEN H.Latitude - @miles / 69.0 AND H.Latitude + @miles / 69.0
WHERE POWER(69.1 * (L.Latitude - H.Latitude),
  2) + POWER(69.1 * (L.Longitude - H.Longitude) * COS(H.Latitude / 57.29578), 2) <= @miles * @miles
UNION SELECT LEFT(@code, CHARINDEX('-', @code + '-') - 1))
GO
