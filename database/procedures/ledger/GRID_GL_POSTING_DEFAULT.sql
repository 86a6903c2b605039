IF OBJECT_ID('dbo.GRID_GL_POSTING_DEFAULT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_POSTING_DEFAULT
GO
-- Accounts that a category posts to.
CREATE PROCEDURE dbo.GRID_GL_POSTING_DEFAULT @sort nvarchar(100) = '1', @category nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.posting_id AS [Posting ID], P.Description AS [Posting Description], P.Account AS [Default Account],
  A.Description AS [Account Description], P.Account AS OrigAccount
INTO #rows
FROM dbo.GL_POSTING_DEFAULT P
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = P.Account
WHERE P.Category = @category
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
