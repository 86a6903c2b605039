IF OBJECT_ID('dbo.GRID_vwACATaxGroup', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwACATaxGroup
GO
-- Rules of a company for health coverage, a row a year.
CREATE PROCEDURE dbo.GRID_vwACATaxGroup @sort nvarchar(100) = '1 DESC', @company nvarchar(15) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT H.calendar_year AS [Calendar Year], H.description AS Description, M.Description AS Measurement,
  H.measurement_hours AS Hours, S.Description AS Stability, G.Description AS Strategy,
  CONVERT(int, H.is_active) AS Active
INTO #rows
FROM dbo.HEALTHCARE_TAX_GROUPS H LEFT JOIN dbo.HEALTHCARE_MEASUREMENT_PERIODS M ON M.Code = H.measurement_period
LEFT JOIN dbo.HEALTHCARE_STABILITY_PERIODS S ON S.Code = H.stability_period
LEFT JOIN dbo.HEALTHCARE_STRATEGIES G ON G.Code = H.strategy
WHERE H.tax_group = @company
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
