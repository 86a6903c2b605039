IF OBJECT_ID('dbo.AR_LEDGER_LET_OFF', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_LEDGER_LET_OFF
GO
-- Customers don't have to pay the caller's #let_off (DocumentKey, Day, posting_id, Amount, Account, Subaccount): the
-- discount of their terms, or what was written off. It is borne where the document is owed. A negative amount is owed
-- again, and taken from the account that had borne it.
CREATE PROCEDURE dbo.AR_LEDGER_LET_OFF AS
SET NOCOUNT ON SET ARITHABORT ON
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting,
  Amount, debit_account, debit_subaccount, credit_account, credit_subaccount, corporation, department, paid_key,
  is_final)
SELECT 'AR', D.BatchKey, D.DocumentKey, ISNULL(S.tax_group, D.tax_group), ISNULL(S.branch_id, B.ProfitCenterKey),
  L.Day, L.posting_id, 'AR-RECEIVABLE', ISNULL(-S.Amount, L.Amount), CASE WHEN L.Amount < 0 THEN L.Account END,
  CASE WHEN L.Amount < 0 THEN L.Subaccount END, S.given_account, S.given_subaccount, S.Corporation, S.Department,
  D.DocumentKey, S.is_final
FROM #let_off L
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = L.DocumentKey
JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = D.BillingProfileKey
OUTER APPLY dbo.OwedShares('AR', D.DocumentKey, D.DocumentKey, 0, L.Amount) S
EXEC dbo.GL_SUBLEDGER_ADD
GO
