IF OBJECT_ID('dbo.GRID_vwHistoryAssignment', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryAssignment
GO
-- The history of an assignment, the latest first.
CREATE PROCEDURE dbo.GRID_vwHistoryAssignment @sort nvarchar(100) = '1 DESC', @record char(8) = NULL, @items int = 0,
  @newest int = 1000 AS
EXEC dbo.HISTORY_OF_RECORD @sort, 'Assignment_ID', 'Employee_Name', @record, @items, @newest
GO
