IF OBJECT_ID('dbo.GRID_LIST_WDEF', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_WDEF
GO
-- Titles of all screens.
CREATE PROCEDURE dbo.GRID_LIST_WDEF @sort nvarchar(100) = '2' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CASE ContextID WHEN 1 THEN 'Employee' ELSE '' END AS Context, ScreenID AS [Window ID],
  Description AS [Window Title] INTO #rows
FROM dbo.CFG_ScreenSequence
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
