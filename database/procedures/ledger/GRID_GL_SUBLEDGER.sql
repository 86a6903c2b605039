IF OBJECT_ID('dbo.GRID_GL_SUBLEDGER', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_SUBLEDGER
GO
-- The lines of payroll, receivables or payables that no ledger batch has taken.
CREATE PROCEDURE dbo.GRID_GL_SUBLEDGER @sort nvarchar(100), @module char(2), @group nvarchar(15) AS
SET NOCOUNT ON
SELECT S.post_date AS Date, S.source_key AS Document, S.batch_id AS Batch, S.branch_id AS Branch,
  S.posting_id AS Posting, S.Account, A.Description AS [Account Name],
  CASE WHEN S.Amount > 0 THEN S.Amount END AS Debit, CASE WHEN S.Amount < 0 THEN -S.Amount END AS Credit
INTO #rows
FROM dbo.SUBLEDGER_ACCOUNT S
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = S.Account
WHERE S.module = @module AND S.journal_pending IS NULL AND S.journal_posted IS NULL
  AND (@group IS NULL OR @group = '(ALL)' OR S.tax_group = @group)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
