IF OBJECT_ID('dbo.GRID_LOOKUP_LITERAL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_LITERAL
GO
-- The entries of a list without codes, such as job titles. An unknown list is empty.
CREATE PROCEDURE dbo.GRID_LOOKUP_LITERAL @sort nvarchar(100) = '1', @list nvarchar(50) = NULL AS
SET NOCOUNT ON
SELECT Description AS Text INTO #rows FROM dbo.CodeLists WHERE ListName = @list
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
