IF OBJECT_ID('dbo.GRID_LOOKUP_DESCRIPTION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_DESCRIPTION
GO
-- The descriptions of a code table, for fields that show the description alone.
CREATE PROCEDURE dbo.GRID_LOOKUP_DESCRIPTION @sort nvarchar(100) = '1', @list nvarchar(100) = NULL AS
SET NOCOUNT ON
SELECT DISTINCT Description INTO #rows FROM dbo.CodeLists WHERE ListName = @list AND IsOffered = 1
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
