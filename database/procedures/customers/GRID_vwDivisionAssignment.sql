IF OBJECT_ID('dbo.GRID_vwDivisionAssignment', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwDivisionAssignment
GO
-- Assignments at a division, the latest first.
CREATE PROCEDURE dbo.GRID_vwDivisionAssignment @sort nvarchar(100) = '4 DESC', @division char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.PlacementRows WHERE [Division ID] = @division
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
