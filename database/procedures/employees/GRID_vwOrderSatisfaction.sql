IF OBJECT_ID('dbo.GRID_vwOrderSatisfaction', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwOrderSatisfaction
GO
-- Employees' answers about an order.
CREATE PROCEDURE dbo.GRID_vwOrderSatisfaction @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.SatisfactionRows WHERE [Order ID] = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
