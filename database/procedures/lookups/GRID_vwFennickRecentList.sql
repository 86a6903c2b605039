IF OBJECT_ID('dbo.GRID_vwFennickRecentList', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwFennickRecentList
GO
-- The last full-text searches of a user, the newest first.
CREATE PROCEDURE dbo.GRID_vwFennickRecentList @sort nvarchar(100) = '1 DESC', @user nvarchar(36) = NULL AS
SET NOCOUNT ON
SELECT SearchDateTime AS Searched, PrettySearchText AS Search, SearchKey AS [Search Key]
FROM dbo.FennickRecentSearches
WHERE UserID = @user
ORDER BY SearchDateTime DESC
GO
