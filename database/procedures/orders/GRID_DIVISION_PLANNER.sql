IF OBJECT_ID('dbo.GRID_DIVISION_PLANNER', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_DIVISION_PLANNER
GO
-- Scheduled days of the orders of a division, with the people needed and assigned.
CREATE PROCEDURE dbo.GRID_DIVISION_PLANNER @sort nvarchar(100) = '1', @division char(8) = NULL,
  @from datetime = '19000101', @to datetime = '99991231' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Start, [End], [Order ID], Needed, Assigned, Short, Position, Customer
INTO #rows
FROM dbo.OrderCalendarRows
WHERE [Division ID] = @division AND Day BETWEEN @from AND @to
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
