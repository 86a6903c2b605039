IF OBJECT_ID('dbo.GRID_LIST_MULTICHOICE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_MULTICHOICE
GO
-- Answers that a question of the web application offers.
CREATE PROCEDURE dbo.GRID_LIST_MULTICHOICE @sort nvarchar(100) = '1', @list nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Dravik_Order AS [Order], Code, Dravik_Name AS Label INTO #rows FROM dbo.Dravik_MultiChoice WHERE IO_Table = @list
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
