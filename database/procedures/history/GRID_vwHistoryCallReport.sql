IF OBJECT_ID('dbo.GRID_vwHistoryCallReport', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwHistoryCallReport
GO
-- History entries of one sales call.
CREATE PROCEDURE dbo.GRID_vwHistoryCallReport @sort varchar(100) = '2 DESC', @call char(8) = NULL, @items int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CASE WHEN H.IsAttachResume = 1 THEN 'Resume' WHEN H.AttachType > '' THEN 'Attchmnt' ELSE '' END AS Item, H.Actual_DateTime AS Date, H.Actual_User AS [User], REPLACE(CONVERT(varchar(1000), H.Comment), '''''', '''') AS Comment,
       H.AttachType AS [File Name], H.History_ID AS [History ID], '' AS Changed
INTO #rows
FROM dbo.History H WHERE H.History_ID = @call AND (@items = 0 OR H.IsAttachResume = 1 OR @items = 1 AND H.AttachType > '')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
