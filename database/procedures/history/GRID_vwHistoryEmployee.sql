IF OBJECT_ID('dbo.GRID_vwHistoryEmployee', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryEmployee
GO
-- The history of an employee, the latest first.
CREATE PROCEDURE dbo.GRID_vwHistoryEmployee @sort nvarchar(100) = '1 DESC', @record char(8) = NULL, @items int = 0,
  @newest int = 1000 AS
EXEC dbo.HISTORY_OF_RECORD @sort, 'Employee_ID', 'ISNULL(Customer_Name, Contact_Name)', @record, @items, @newest
GO
