IF OBJECT_ID('dbo.GRID_vwHistoryCallReport', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryCallReport
GO
-- History entries of one sales call.
CREATE PROCEDURE dbo.GRID_vwHistoryCallReport @sort nvarchar(100) = '2 DESC', @call char(8) = NULL, @items int = 0,
  @newest int = 1000 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Item, Date, [User], Comment, [File Name], History_ID AS [History ID], '' AS Changed
INTO #rows FROM dbo.HistoryRows WHERE History_ID = @call AND (@items = 0 OR Item = 'Resume' OR @items = 1 AND Item > '')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
