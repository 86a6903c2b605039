IF OBJECT_ID('dbo.GRID_GL_POSTING_EXCEPTION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_POSTING_EXCEPTION
GO
-- Accounts that a company or branch uses in place of the usual ones.
CREATE PROCEDURE dbo.GRID_GL_POSTING_EXCEPTION @sort nvarchar(100) = '1', @company nvarchar(15) = '(ALL)' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.PRTaxGroupKey) + ' - ' + G.CompanyName1 AS [Tax Group],
  RTRIM(E.Branch) + ' - ' + B.Branch_Name AS Branch,
  dbo.fmt_account(E.old_account, 0) + ' - ' + O.Description AS [Old Account],
  dbo.fmt_account(E.new_account, 0) + ' - ' + N.Description AS [New Account], E.item_id AS Item_ID
INTO #rows
FROM dbo.GL_POSTING_EXCEPTION E
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = E.PRTaxGroupKey
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = E.Branch
LEFT JOIN dbo.GL_ACCOUNT O ON O.Account = E.old_account
LEFT JOIN dbo.GL_ACCOUNT N ON N.Account = E.new_account
WHERE @company = '(ALL)' OR E.PRTaxGroupKey = @company
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
