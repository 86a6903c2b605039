IF OBJECT_ID('dbo.GRID_LOOKUP_QUILLON', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_QUILLON
GO
-- Saved matches by name, those of one user when it is given.
CREATE PROCEDURE dbo.GRID_LOOKUP_QUILLON @sort nvarchar(100) = '2', @search nvarchar(100) = NULL,
  @user nvarchar(36) = NULL AS
SET NOCOUNT ON
SELECT '0' AS [Select], QuillonDescription AS Description, UserKey AS Owner, QuillonKey AS [Quillon Key]
INTO #rows
FROM dbo.QuillonSearches
WHERE (@user IS NULL OR UserKey = @user)
  AND (ISNULL(@search, '') = '' OR QuillonDescription LIKE '%' + dbo.LikeText(@search) + '%')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
