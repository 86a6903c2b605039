IF OBJECT_ID('dbo.GRID_GL_PENDING_TRANSACTION', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_PENDING_TRANSACTION
GO
-- Lines of a journal entry.
CREATE PROCEDURE dbo.GRID_GL_PENDING_TRANSACTION @sort nvarchar(100) = '1', @journal int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT T.transaction_id AS [Transaction ID], T.Description,
  dbo.fmt_account(T.Account, 0) + ' - ' + A.Description AS Account, NULLIF(T.Subaccount, 0) AS Subaccount,
  dbo.fmt_corporation(C.Corporation) + ' - ' + C.Description AS Corporation,
  dbo.fmt_department(T.Department) + ' - ' + D.Description AS Department, T.dr_amount AS [Debit Amount],
  T.cr_amount AS [Credit Amount]
INTO #rows
FROM dbo.GL_PENDING_TRANSACTION T
JOIN dbo.GL_PENDING_JOURNAL J ON J.journal_id = T.journal_id
JOIN dbo.GL_PENDING_BATCH B ON B.batch_id = J.batch_id
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = T.Account
LEFT JOIN dbo.GL_CORPORATION C ON C.Corporation = ISNULL(T.Corporation, B.Corporation)
LEFT JOIN dbo.GL_DEPARTMENT D ON D.Department = T.Department
WHERE T.journal_id = @journal
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
