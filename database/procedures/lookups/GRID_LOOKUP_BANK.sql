IF OBJECT_ID('dbo.GRID_LOOKUP_BANK', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_BANK
GO
-- Banks; with a text only those whose name or routing number begins with it.
CREATE PROCEDURE dbo.GRID_LOOKUP_BANK @sort nvarchar(100) = '1', @search nvarchar(50) = NULL AS
SET NOCOUNT ON
SELECT B.Bank_Name AS [Bank Name], L.City, L.StateCode AS State, B.Phone, B.Bank_RTN AS [Routing Number]
INTO #rows
FROM dbo.BankMaster B
LEFT JOIN dbo.CodeGeoLocation L ON L.GeoLocationKey = B.GeoLocationKey
WHERE ISNULL(@search, '') = '' OR B.Bank_Name LIKE dbo.LikeText(@search) + '%'
  OR B.Bank_RTN LIKE dbo.LikeText(@search) + '%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
