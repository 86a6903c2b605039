IF OBJECT_ID('dbo.GRID_vwHistoryCustomer', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryCustomer
GO
-- The history of a customer, the latest first.
CREATE PROCEDURE dbo.GRID_vwHistoryCustomer @sort nvarchar(100) = '1 DESC', @record char(8) = NULL, @items int = 0,
  @newest int = 1000 AS
EXEC dbo.HISTORY_OF_RECORD @sort, 'Customer_ID', 'ISNULL(Contact_Name, Employee_Name)', @record, @items, @newest
GO
