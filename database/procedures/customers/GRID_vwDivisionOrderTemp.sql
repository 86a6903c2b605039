IF OBJECT_ID('dbo.GRID_vwDivisionOrderTemp', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionOrderTemp
GO
-- Temporary orders of a division, the latest first.
CREATE PROCEDURE dbo.GRID_vwDivisionOrderTemp @sort nvarchar(100) = '3 DESC', @division char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.TempOrderRows WHERE [Division ID] = @division
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
