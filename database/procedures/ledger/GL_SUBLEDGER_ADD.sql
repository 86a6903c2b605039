IF OBJECT_ID('dbo.GL_SUBLEDGER_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_SUBLEDGER_ADD
GO
-- Writes both sides of every row of the caller's #ledger_event (see the view LEDGER_EVENT) and empties it. An account
-- that the row leaves open is the posting's own; then the branch's exceptions apply. Both are looked up again when a
-- ledger batch takes the line; an account that is still missing is asked for then. Company and department are those of
-- now: a branch that moves doesn't take its past along.
CREATE PROCEDURE dbo.GL_SUBLEDGER_ADD AS
SET NOCOUNT ON SET ARITHABORT ON
INSERT INTO dbo.GL_SUBLEDGER (module, batch_id, source_key, tax_group, branch_id, post_date, posting_id, Amount,
  Account, Subaccount, Corporation, Department, given_account, given_subaccount, is_open, paid_key)
SELECT S.module, S.batch_id, S.source_key, S.tax_group, S.branch_id, CONVERT(date, S.post_date), S.posting_id, S.Amount,
  CASE WHEN S.is_final = 1 AND S.Account > 0 THEN S.Account ELSE COALESCE(X.new_account, S.Account, P.Account) END,
  CASE WHEN S.Account IS NULL THEN P.Subaccount ELSE S.Subaccount END,
  ISNULL(S.corporation, G.corporation), ISNULL(S.department, B.department), S.Account, S.Subaccount,
  CASE WHEN S.is_final = 1 AND S.Account > 0 THEN 0 ELSE 1 END, S.paid_key
FROM (SELECT module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting AS posting_id, Amount,
    debit_account AS Account, debit_subaccount AS Subaccount, corporation, department, paid_key, is_final
  FROM #ledger_event
  UNION ALL
  SELECT module, batch_id, source_key, tax_group, branch_id, post_date, credit_posting, -Amount, credit_account,
    credit_subaccount, corporation, department, paid_key, is_final
  FROM #ledger_event
  WHERE credit_posting IS NOT NULL) S
LEFT JOIN dbo.GL_POSTING_DEFAULT P ON P.posting_id = S.posting_id
LEFT JOIN dbo.GL_POSTING_EXCEPTION X
  ON X.PRTaxGroupKey = S.tax_group AND X.Branch = S.branch_id AND X.old_account = ISNULL(S.Account, P.Account)
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = S.tax_group
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = S.branch_id
WHERE S.Amount <> 0
DELETE #ledger_event
GO
