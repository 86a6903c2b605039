IF OBJECT_ID('dbo.GRID_LOOKUP_ORDERSEARCH', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_ORDERSEARCH
GO
-- Saved order searches by name, those of one user when it is given.
CREATE PROCEDURE dbo.GRID_LOOKUP_ORDERSEARCH @sort nvarchar(100) = '1', @search nvarchar(100) = NULL,
  @user nvarchar(36) = NULL AS
SET NOCOUNT ON
SELECT S.SearchDescription AS [Search Description], S.UserKey AS Owner,
  (SELECT COUNT(*) FROM dbo.OrderSearchResults R WHERE R.SearchKey = S.SearchKey) AS Orders, S.SearchKey AS [Search Key]
INTO #rows
FROM dbo.OrderSearches S
WHERE (@user IS NULL OR S.UserKey = @user)
  AND (ISNULL(@search, '') = '' OR S.SearchDescription LIKE '%' + dbo.LikeText(@search) + '%')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
