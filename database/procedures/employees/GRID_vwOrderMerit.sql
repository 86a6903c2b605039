IF OBJECT_ID('dbo.GRID_vwOrderMerit', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwOrderMerit
GO
-- Customers' evaluations of the people of an order.
CREATE PROCEDURE dbo.GRID_vwOrderMerit @sort nvarchar(100) = '5 DESC', @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.MeritRows WHERE [Order ID] = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
