IF OBJECT_ID('dbo.GRID_vwHistoryDivision', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryDivision
GO
-- The history of a division, the latest first.
CREATE PROCEDURE dbo.GRID_vwHistoryDivision @sort nvarchar(100) = '1 DESC', @record char(8) = NULL, @items int = 0,
  @newest int = 1000 AS
EXEC dbo.HISTORY_OF_RECORD @sort, 'Division_ID', 'ISNULL(Contact_Name, Employee_Name)', @record, @items, @newest
GO
