IF OBJECT_ID('dbo.GL_SUBLEDGER_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_SUBLEDGER_ADD
GO
-- Writes both sides of every row of the caller's #ledger_event (see the view LEDGER_EVENT) and empties it. An account
-- that the row leaves open is the posting's own; then the branch's exceptions apply. Both are looked up again when a
-- ledger batch takes the line; an account that is still missing is asked for then.
CREATE PROCEDURE dbo.GL_SUBLEDGER_ADD AS
SET NOCOUNT ON SET ARITHABORT ON
INSERT INTO dbo.GL_SUBLEDGER (module, batch_id, source_key, tax_group, branch_id, post_date, posting_id, Amount,
  Account, Subaccount, Corporation, Department, given_account, given_subaccount, is_open)
SELECT S.module, S.batch_id, S.source_key, S.tax_group, S.branch_id, CONVERT(date, S.post_date), S.posting_id, S.Amount,
  ISNULL(X.new_account, ISNULL(S.Account, P.Account)),
  CASE WHEN S.Account IS NULL THEN P.Subaccount ELSE S.Subaccount END,
  S.corporation, S.department, S.Account, S.Subaccount, 1
FROM (SELECT module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting AS posting_id, Amount,
    debit_account AS Account, debit_subaccount AS Subaccount, corporation, department
  FROM #ledger_event
  UNION ALL
  SELECT module, batch_id, source_key, tax_group, branch_id, post_date, credit_posting, -Amount, credit_account,
    credit_subaccount, corporation, department
  FROM #ledger_event) S
LEFT JOIN dbo.GL_POSTING_DEFAULT P ON P.posting_id = S.posting_id
LEFT JOIN dbo.GL_POSTING_EXCEPTION X
  ON X.PRTaxGroupKey = S.tax_group AND X.Branch = S.branch_id AND X.old_account = ISNULL(S.Account, P.Account)
WHERE S.Amount <> 0
DELETE #ledger_event
GO
