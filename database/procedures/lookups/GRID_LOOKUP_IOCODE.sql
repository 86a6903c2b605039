IF OBJECT_ID('dbo.GRID_LOOKUP_IOCODE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_IOCODE
GO
-- The codes of a list, for fields that show the code alone.
CREATE PROCEDURE dbo.GRID_LOOKUP_IOCODE @sort nvarchar(100) = '1', @list nvarchar(50) = NULL AS
SET NOCOUNT ON
SELECT Code, Description INTO #rows FROM dbo.CodeLists WHERE ListName = @list AND IsOffered = 1
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
