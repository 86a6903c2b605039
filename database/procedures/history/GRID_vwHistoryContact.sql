IF OBJECT_ID('dbo.GRID_vwHistoryContact', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryContact
GO
-- The history of a contact, the latest first.
CREATE PROCEDURE dbo.GRID_vwHistoryContact @sort nvarchar(100) = '1 DESC', @record char(8) = NULL, @items int = 0,
  @newest int = 1000 AS
EXEC dbo.HISTORY_OF_RECORD @sort, 'Contact_ID', 'Contact_Name', @record, @items, @newest
GO
