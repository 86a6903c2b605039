IF OBJECT_ID('dbo.GRID_vwContactCallReport', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwContactCallReport
GO
-- Sales calls on a contact, the latest first.
CREATE PROCEDURE dbo.GRID_vwContactCallReport @sort nvarchar(100) = '1 DESC', @contact char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT * INTO #rows FROM dbo.SalesCallRows WHERE [Contact ID] = @contact
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
