IF OBJECT_ID('dbo.GRID_vwDivisionCallReport', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionCallReport
GO
-- Sales calls on all contacts of a division, the latest first.
CREATE PROCEDURE dbo.GRID_vwDivisionCallReport @sort nvarchar(100) = '1 DESC', @division char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.SalesCallRows WHERE [Division ID] = @division
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
