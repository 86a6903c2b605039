IF OBJECT_ID('dbo.GRID_GL_ACCOUNT_LIST', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_ACCOUNT_LIST
GO
-- The chart of accounts.
CREATE PROCEDURE dbo.GRID_GL_ACCOUNT_LIST @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT dbo.fmt_account(A.Account, 0) AS [Account Number], A.Description, A.Category, C.Description AS [Category Name],
  A.balance_type AS [Balance Type], C.gl_closing_type AS [Closing Type], CONVERT(int, A.Active) AS Active
INTO #rows
FROM dbo.GL_ACCOUNT A
LEFT JOIN dbo.GL_ACCOUNT_CATEGORY C ON C.Code = A.Category
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
