IF OBJECT_ID('dbo.GRID_vwOrderSearchCriteriaAdvanced', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_vwOrderSearchCriteriaAdvanced
GO
-- Advanced criteria of an order search, by group.
CREATE PROCEDURE dbo.GRID_vwOrderSearchCriteriaAdvanced @sort nvarchar(100) = '1 DESC,10', @search char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT
  CASE WHEN C.Group_Number = 0 THEN 'Required' ELSE 'Group ' + CONVERT(nvarchar(4), C.Group_Number) END AS [Group],
  K.Category, K.Label, C.Condition,
  CASE C.Condition WHEN 'BETWEEN' THEN REPLACE(C.DataValue, '@', ' and ') ELSE C.DataValue END AS Value,
  K.SearchDataType AS Type, K.SearchIOTable AS Lookup, CONVERT(int, K.IsBetweenDriven) AS [Between],
  C.Column_ID AS [Column Key], C.Sequence
INTO #rows
FROM dbo.OrderSearchCriteria C
LEFT JOIN dbo.OSColumn K ON K.ColumnKey = C.Column_ID
WHERE C.SearchKey = @search AND C.Criteria_Type = 'A'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
