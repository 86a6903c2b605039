IF OBJECT_ID('dbo.GRID_vwHistoryOrder', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryOrder
GO
-- The history of an order, the latest first.
CREATE PROCEDURE dbo.GRID_vwHistoryOrder @sort nvarchar(100) = '1 DESC', @record char(8) = NULL, @items int = 0,
  @newest int = 1000 AS
EXEC dbo.HISTORY_OF_RECORD @sort, 'Order_ID', 'ISNULL(Employee_Name, Contact_Name)', @record, @items, @newest
GO
