IF OBJECT_ID('dbo.SUBLEDGER_ACCOUNT', 'V') IS NOT NULL DROP VIEW dbo.SUBLEDGER_ACCOUNT
GO
-- The lines of GL_SUBLEDGER with the account to which each goes when a ledger batch takes it: its own or that of its
-- posting, and what the branch's exceptions make of it.
CREATE VIEW dbo.SUBLEDGER_ACCOUNT AS
SELECT S.line_id, S.module, S.batch_id, S.source_key, S.tax_group, S.branch_id, S.post_date, S.posting_id, S.Amount,
  S.Corporation, S.Department, S.journal_pending, S.journal_posted, S.is_open,
  CASE S.is_open
    WHEN 1 THEN ISNULL(X.new_account, ISNULL(S.given_account, P.Account))
    ELSE ISNULL(S.Account, P.Account)
  END AS Account,
  CASE
    WHEN S.is_open = 1 AND S.given_account IS NULL OR S.is_open = 0 AND S.Account IS NULL THEN P.Subaccount
    WHEN S.is_open = 1 THEN S.given_subaccount
    ELSE S.Subaccount
  END AS Subaccount
FROM dbo.GL_SUBLEDGER S
LEFT JOIN dbo.GL_POSTING_DEFAULT P ON P.posting_id = S.posting_id
LEFT JOIN dbo.GL_POSTING_EXCEPTION X
  ON X.PRTaxGroupKey = S.tax_group AND X.Branch = S.branch_id AND X.old_account = ISNULL(S.given_account, P.Account)
GO
