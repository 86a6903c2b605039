IF OBJECT_ID('dbo.GRID_vwAssignmentSatisfaction', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwAssignmentSatisfaction
GO
-- Employees' answers about one assignment.
CREATE PROCEDURE dbo.GRID_vwAssignmentSatisfaction @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.SatisfactionRows WHERE [Assignment ID] = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
