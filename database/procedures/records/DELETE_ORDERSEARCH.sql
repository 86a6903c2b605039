IF OBJECT_ID('dbo.DELETE_ORDERSEARCH', 'P') IS NOT NULL DROP PROCEDURE dbo.DELETE_ORDERSEARCH
GO
-- Deletes a saved order search with its criteria and results.
CREATE PROCEDURE dbo.DELETE_ORDERSEARCH @search char(8) AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
DELETE FROM dbo.OrderSearchResults WHERE SearchKey = @search
DELETE FROM dbo.OrderSearchCriteria WHERE SearchKey = @search
DELETE FROM dbo.OrderSearches WHERE SearchKey = @search
COMMIT TRANSACTION
GO
