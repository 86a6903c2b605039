IF OBJECT_ID('dbo.LEDGER_EVENT', 'V') IS NOT NULL DROP VIEW dbo.LEDGER_EVENT
GO
-- The columns of #ledger_event, which a caller of GL_SUBLEDGER_ADD makes by SELECT * INTO #ledger_event FROM
-- dbo.LEDGER_EVENT. Corporation and department are given only where they are not those of the company and of the
-- branch. An event of one posting only has no credit_posting; others balance it. With is_final the accounts are those
-- given, whatever the branch's exceptions say.
CREATE VIEW dbo.LEDGER_EVENT AS
SELECT module, batch_id, source_key, tax_group, branch_id, post_date, posting_id AS debit_posting,
  NULLIF(posting_id, '') AS credit_posting, Amount, Account AS debit_account, Subaccount AS debit_subaccount,
  Account AS credit_account, Subaccount AS credit_subaccount, Corporation AS corporation, Department AS department,
  paid_key, CONVERT(bit, NULL) AS is_final
FROM dbo.GL_SUBLEDGER
WHERE line_id IS NULL
GO
