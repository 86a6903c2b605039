IF OBJECT_ID('dbo.AR_TERMS_DISCOUNT', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_TERMS_DISCOUNT
GO
-- Invoices that the caller's #apply (document_id, applied_document_id, Amount, applied_date) has paid in time, all but
-- the discount of their terms, owe nothing more. Where it takes a payment back, the discount is owed again.
CREATE PROCEDURE dbo.AR_TERMS_DISCOUNT AS
SET NOCOUNT, ARITHABORT ON
SELECT D.DocumentKey, D.BatchKey, B.PRTaxGroupKey, B.ProfitCenterKey, L.Account, L.Subaccount,
  CASE WHEN A.applied_date < D.DocumentDate THEN D.DocumentDate ELSE A.applied_date END AS Day,
  CASE WHEN A.Amount < 0 THEN -D.WriteOffAmount ELSE D.AmountBalance END AS Amount
INTO #discount
FROM (SELECT applied_document_id, SUM(Amount) AS Amount, MAX(applied_date) AS applied_date
  FROM #apply
  GROUP BY applied_document_id) A
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.applied_document_id AND D.VoidDate IS NULL
JOIN dbo.AR_INVOICE I ON I.DocumentKey = D.DocumentKey
JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = D.BillingProfileKey
LEFT JOIN dbo.CodeRMPaymentTerms T ON T.Code = I.TermsCode AND T.DiscountType = 'DAYS' AND T.DiscountCalc = 'PERCENT'
OUTER APPLY (SELECT SUM(Amount) AS Amount, MAX(Account) AS Account, MAX(Subaccount) AS Subaccount
  FROM dbo.GL_SUBLEDGER
  WHERE module = 'AR' AND source_key = D.DocumentKey AND posting_id = 'AR-TERMS') L
WHERE A.Amount < 0 AND L.Amount > 0
  OR A.Amount > 0
    AND D.AmountBalance > 0
    AND (D.WriteOffAmount = 0 OR D.IsWriteOffRecovered = 1)
    AND A.applied_date < DATEADD(day, T.DiscountDays + 1, D.DocumentDate)
    AND D.AmountBalance <= ROUND(T.DiscountPercent / 100
        * (T.IsPurchases * I.SalesAmount - T.IsDiscount * I.DiscountAmount + T.IsTax * I.TaxAmount), 2)
UPDATE D SET AmountBalance = D.AmountBalance - X.Amount, WriteOffAmount = ABS(X.Amount),
  IsWriteOffRecovered = CASE WHEN X.Amount < 0 THEN 1 ELSE 0 END, PaidDate = CASE WHEN X.Amount > 0 THEN X.Day END
FROM dbo.AR_DOCUMENT D
JOIN #discount X ON X.DocumentKey = D.DocumentKey
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting,
  Amount, debit_account, debit_subaccount)
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, ProfitCenterKey, Day, 'AR-TERMS', 'AR-RECEIVABLE', Amount,
  CASE WHEN Amount < 0 THEN Account END, CASE WHEN Amount < 0 THEN Subaccount END
FROM #discount
EXEC dbo.GL_SUBLEDGER_ADD
GO
