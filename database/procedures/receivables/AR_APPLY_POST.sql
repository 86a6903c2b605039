IF OBJECT_ID('dbo.AR_APPLY_POST', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_APPLY_POST
GO
-- Applies the cash of payments and credits to open documents, as the caller's #apply says (document_id,
-- applied_document_id, Amount, applied_date). Never more than is open: the rest stays cash of the payment. A negative
-- amount takes back what was applied.
CREATE PROCEDURE dbo.AR_APPLY_POST @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @made TABLE (DetailKey int NOT NULL, document_id char(15) NOT NULL)
SELECT document_id, applied_document_id, applied_date, CASE WHEN Amount <= Room THEN Amount WHEN Room > 0 THEN Room ELSE 0 END AS Amount
INTO #fitting
FROM (SELECT A.document_id, A.applied_document_id, A.applied_date, A.Amount,
        CASE WHEN A.Amount < 0 THEN 0 ELSE D.AmountBalance - SUM(CASE WHEN A.Amount > 0 THEN A.Amount ELSE 0 END) OVER (PARTITION BY A.applied_document_id ORDER BY A.document_id ROWS UNBOUNDED PRECEDING) + A.Amount END AS Room
      FROM #apply A JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.applied_document_id WHERE D.VoidDate IS NULL AND A.document_id <> A.applied_document_id) X
SELECT document_id, applied_document_id, applied_date, CASE WHEN Amount <= Room THEN Amount WHEN Room > 0 THEN Room ELSE 0 END AS Amount
INTO #applied
FROM (SELECT A.document_id, A.applied_document_id, A.applied_date, A.Amount,
        CASE WHEN A.Amount < 0 THEN 0 ELSE D.AmountBalance - SUM(CASE WHEN A.Amount > 0 THEN A.Amount ELSE 0 END) OVER (PARTITION BY A.document_id ORDER BY A.applied_document_id ROWS UNBOUNDED PRECEDING) + A.Amount END AS Room
      FROM #fitting A JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.document_id) X
DELETE #applied WHERE Amount = 0

BEGIN TRANSACTION
INSERT INTO dbo.AR_APPLY (BATCHKEY, document_id, applied_date) OUTPUT inserted.DetailKey, inserted.document_id INTO @made SELECT @batch, document_id, MAX(applied_date) FROM #applied GROUP BY document_id
INSERT INTO dbo.AR_APPLY_DETAIL (apply_id, applied_document_id, tax_group, Amount)
SELECT M.DetailKey, A.applied_document_id, B.PRTaxGroupKey, A.Amount
FROM #applied A JOIN @made M ON M.document_id = A.document_id JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.applied_document_id JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = D.BillingProfileKey
UPDATE D SET AmountBalance = D.AmountBalance - A.Amount, PaidDate = CASE WHEN D.AmountBalance = A.Amount THEN A.applied_date END
FROM dbo.AR_DOCUMENT D JOIN (SELECT DocumentKey, SUM(Amount) AS Amount, MAX(applied_date) AS applied_date
  FROM (SELECT document_id AS DocumentKey, Amount, applied_date FROM #applied UNION ALL SELECT applied_document_id, Amount, applied_date FROM #applied) X GROUP BY DocumentKey) A ON A.DocumentKey = D.DocumentKey

-- A payment for another company's invoice is owed to that company.
SELECT A.document_id, A.applied_date, A.Amount, P.BatchKey, PB.PRTaxGroupKey AS payer, PB.ProfitCenterKey AS payer_branch, DB.PRTaxGroupKey AS owner, DB.ProfitCenterKey AS owner_branch
INTO #between FROM #applied A JOIN dbo.AR_DOCUMENT P ON P.DocumentKey = A.document_id JOIN dbo.CustomerBillingProfile PB ON PB.BillingProfileKey = P.BillingProfileKey
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.applied_document_id JOIN dbo.CustomerBillingProfile DB ON DB.BillingProfileKey = D.BillingProfileKey WHERE PB.PRTaxGroupKey <> DB.PRTaxGroupKey
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting, Amount)
SELECT 'AR', BatchKey, document_id, payer, payer_branch, applied_date, 'AR-RECEIVABLE', 'GL-CORP-TO-CORP', Amount FROM #between
UNION ALL SELECT 'AR', BatchKey, document_id, owner, owner_branch, applied_date, 'GL-CORP-TO-CORP', 'AR-RECEIVABLE', Amount FROM #between
EXEC dbo.GL_SUBLEDGER_ADD
COMMIT TRANSACTION
GO
