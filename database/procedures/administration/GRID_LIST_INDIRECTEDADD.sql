IF OBJECT_ID('dbo.GRID_LIST_INDIRECTEDADD', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_INDIRECTEDADD
GO
-- Screens of a wizard that are included (1) or not (0). F marks those that cannot be left out.
CREATE PROCEDURE dbo.GRID_LIST_INDIRECTEDADD @sort nvarchar(100) = '2', @included int = 1, @context int = 1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CASE WHEN Fixed = 1 THEN 'F' ELSE '' END AS F, ScreenID AS Screen, Description, Position
INTO #rows
FROM dbo.CFG_ScreenSequence
WHERE ContextID = @context AND Required = @included
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
