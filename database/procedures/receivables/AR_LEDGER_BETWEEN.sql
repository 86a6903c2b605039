IF OBJECT_ID('dbo.AR_LEDGER_BETWEEN', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_LEDGER_BETWEEN
GO
-- A payment or credit for another company's invoice is owed to that company: tells the ledger of those in the caller's
-- #paid_for (document_id, applied_document_id, Amount, Day).
CREATE PROCEDURE dbo.AR_LEDGER_BETWEEN AS
SET NOCOUNT ON SET ARITHABORT ON
SELECT F.document_id, F.Day, F.Amount, P.BatchKey, PB.PRTaxGroupKey AS payer, PB.ProfitCenterKey AS payer_branch,
  DB.PRTaxGroupKey AS owner, DB.ProfitCenterKey AS owner_branch
INTO #between
FROM #paid_for F
JOIN dbo.AR_DOCUMENT P ON P.DocumentKey = F.document_id
JOIN dbo.CustomerBillingProfile PB ON PB.BillingProfileKey = P.BillingProfileKey
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = F.applied_document_id
JOIN dbo.CustomerBillingProfile DB ON DB.BillingProfileKey = D.BillingProfileKey
WHERE PB.PRTaxGroupKey <> DB.PRTaxGroupKey
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date,
  debit_posting, credit_posting, Amount)
SELECT 'AR', BatchKey, document_id, payer, payer_branch, Day, 'AR-RECEIVABLE', 'GL-CORP-TO-CORP', Amount
FROM #between
UNION ALL
SELECT 'AR', BatchKey, document_id, owner, owner_branch, Day, 'GL-CORP-TO-CORP', 'AR-RECEIVABLE', Amount
FROM #between
EXEC dbo.GL_SUBLEDGER_ADD
GO
