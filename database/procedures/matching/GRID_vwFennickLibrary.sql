IF OBJECT_ID('dbo.GRID_vwFennickLibrary', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwFennickLibrary
GO
-- Searches in a user's library.
CREATE PROCEDURE dbo.GRID_vwFennickLibrary @sort nvarchar(100) = '1', @user nvarchar(36) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Description, PrettySearchText AS Search, CreateDateTime AS Saved, LibraryKey AS [Library Key] INTO #rows
FROM dbo.FennickLibrary
WHERE UserID = @user
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
