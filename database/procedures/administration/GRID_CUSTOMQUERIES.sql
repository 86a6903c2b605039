IF OBJECT_ID('dbo.GRID_CUSTOMQUERIES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_CUSTOMQUERIES
GO
-- Saved queries that a user may see: public ones and the user's own.
CREATE PROCEDURE dbo.GRID_CUSTOMQUERIES @sort nvarchar(100) = '1', @user nvarchar(36) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT QueryDescription AS Description, CONVERT(int, IsPublic) AS [Public], UserOwner AS Owner, Query_ID AS [Query ID]
INTO #rows
FROM dbo.CustomQueries
WHERE IsPublic = 1 OR UserOwner = @user
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
