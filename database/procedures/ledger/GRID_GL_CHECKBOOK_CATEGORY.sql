IF OBJECT_ID('dbo.GRID_GL_CHECKBOOK_CATEGORY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_CHECKBOOK_CATEGORY
GO
-- Categories of bank entries with their accounts.
CREATE PROCEDURE dbo.GRID_GL_CHECKBOOK_CATEGORY @sort nvarchar(100) = '2' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.Code, C.Description,
  CASE WHEN ISNULL(C.Account, 0) = 0 THEN '0' ELSE dbo.fmt_account(C.Account, 0) + ' - ' + A.Description END AS Account,
  NULLIF(C.Subaccount, 0) AS Subaccount
INTO #rows FROM dbo.GL_CHECKBOOK_CATEGORY C LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = C.Account
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
