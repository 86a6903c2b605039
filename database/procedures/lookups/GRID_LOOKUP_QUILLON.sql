IF OBJECT_ID('dbo.GRID_LOOKUP_QUILLON', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_QUILLON
GO
-- Saved matches by name, those of one user when it is given. Many have the name of a job: the order tells them apart.
CREATE PROCEDURE dbo.GRID_LOOKUP_QUILLON @sort nvarchar(100) = '2,4 DESC', @search nvarchar(100) = NULL,
  @user nvarchar(36) = NULL AS
SET NOCOUNT ON
SELECT '0' AS [Select], Q.QuillonDescription AS Description, C.Customer_Name AS [For Customer],
  DATEADD(day, DATEDIFF(day, 0, O.Start_DateTime), 0) AS [Order Start], Q.UserKey AS Owner,
  Q.QuillonKey AS [Quillon Key]
INTO #rows
FROM dbo.QuillonSearches Q
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = Q.OrderKey
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
WHERE (@user IS NULL OR Q.UserKey = @user)
  AND (ISNULL(@search, '') = '' OR Q.QuillonDescription LIKE '%' + dbo.LikeText(@search) + '%')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
