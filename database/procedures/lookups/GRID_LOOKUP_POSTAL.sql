IF OBJECT_ID('dbo.GRID_LOOKUP_POSTAL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_POSTAL
GO
-- Places whose postal code and whose city begin with the texts given; a text that is missing allows all.
CREATE PROCEDURE dbo.GRID_LOOKUP_POSTAL @sort nvarchar(100) = '1', @postal nvarchar(10) = NULL,
  @city nvarchar(50) = NULL AS
SET NOCOUNT ON
DECLARE @codes nvarchar(61), @cities nvarchar(301)
SELECT @codes = ISNULL(dbo.LikeText(@postal), '') + '%', @cities = ISNULL(dbo.LikeText(@city), '') + '%'
SELECT L.PostalCode AS [Postal Code], L.City, L.StateCode AS State, F.Description AS County, C.Description AS Country,
  L.GeoLocationKey
INTO #rows
FROM dbo.CodeGeoLocation L
LEFT JOIN dbo.CodeFIPS F ON F.Code = L.County
LEFT JOIN dbo.CodeGeoCountry C ON C.Code = L.Country
WHERE L.PostalCode LIKE @codes AND L.City LIKE @cities OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
