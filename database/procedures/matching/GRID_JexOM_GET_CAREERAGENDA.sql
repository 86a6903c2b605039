IF OBJECT_ID('dbo.GRID_JexOM_GET_CAREERAGENDA', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_JexOM_GET_CAREERAGENDA
GO
-- Open calendar items of a career order.
CREATE PROCEDURE dbo.GRID_JexOM_GET_CAREERAGENDA @sort nvarchar(100) = '1', @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.CareerAgendaRows WHERE [Order ID] = @order
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
