IF OBJECT_ID('dbo.GL_SUBLEDGER_UNDO', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_SUBLEDGER_UNDO
GO
-- Takes back all that stands in GL_SUBLEDGER for the sources in the caller's #ledger_undo (module, source_key,
-- post_date): opposite lines on the same accounts, on the given day but never before what they undo.
CREATE PROCEDURE dbo.GL_SUBLEDGER_UNDO AS
SET NOCOUNT ON SET ARITHABORT ON
INSERT INTO dbo.GL_SUBLEDGER (module, batch_id, source_key, tax_group, branch_id, post_date, posting_id, Amount,
  Account, Subaccount, Corporation, Department, is_undo, paid_key)
SELECT S.module, S.batch_id, S.source_key, S.tax_group, S.branch_id,
  CASE WHEN MAX(D.last_date) > MAX(U.post_date) THEN MAX(D.last_date) ELSE CONVERT(date, MAX(U.post_date)) END,
  S.posting_id, -SUM(S.Amount), S.Account, S.Subaccount, S.Corporation, S.Department, 1,
  S.paid_key
FROM #ledger_undo U
JOIN dbo.GL_SUBLEDGER S ON S.module = U.module AND S.source_key = U.source_key
CROSS APPLY (SELECT MAX(post_date) AS last_date
  FROM dbo.GL_SUBLEDGER
  WHERE module = U.module AND source_key = U.source_key) D
GROUP BY S.module, S.batch_id, S.source_key, S.tax_group, S.branch_id, S.posting_id, S.Account, S.Subaccount,
  S.Corporation, S.Department, S.paid_key
HAVING SUM(S.Amount) <> 0
-- Both sides keep their account from now on, whatever becomes of the posting defaults.
UPDATE S SET is_open = 0
FROM dbo.GL_SUBLEDGER S JOIN #ledger_undo U ON S.module = U.module AND S.source_key = U.source_key
WHERE S.is_open = 1
DELETE #ledger_undo
GO
