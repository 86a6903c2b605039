IF OBJECT_ID('dbo.GRID_LIST_MULTIUNMAPPED', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_MULTIUNMAPPED
GO
-- Codes of a list that a question of the web application does not offer yet.
CREATE PROCEDURE dbo.GRID_LIST_MULTIUNMAPPED @sort nvarchar(100) = '2', @list nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Code, Description
INTO #rows
FROM dbo.CodeLists
WHERE ListName = @list
  AND IsOffered = 1
  AND Code NOT IN (SELECT Code FROM dbo.Dravik_MultiChoice WHERE IO_Table = @list)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
