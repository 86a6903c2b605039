IF OBJECT_ID('dbo.AR_LEDGER_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_LEDGER_ADD
GO
-- Tells the ledger of the lines of the invoices in the caller's #invoiced (DocumentKey): sales, discounts and sales
-- tax. An invoice or memo is told once. Its lines count for the batch of AR_DOCUMENT and on its date. With @again they
-- are documents whose lines have changed: what the ledger knew of them is taken back on that day, and told anew.
CREATE PROCEDURE dbo.AR_LEDGER_ADD @again datetime = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
IF @again IS NOT NULL
BEGIN
  SELECT 'AR' AS module, DocumentKey AS source_key, @again AS post_date INTO #ledger_undo FROM #invoiced
  EXEC dbo.GL_SUBLEDGER_UNDO
END
DECLARE @byJob bit
SET @byJob = CASE WHEN EXISTS (SELECT * FROM dbo.GL_CONFIGURATION WHERE ar_sales_source = 'B') THEN 1 ELSE 0 END
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
SELECT R.DocumentKey, R.BatchKey, CASE WHEN @again > R.DocumentDate THEN @again ELSE R.DocumentDate END AS DocumentDate, B.PRTaxGroupKey, L.BranchKey, L.SLSAmount, L.DiscountAmount, L.TaxAmount, L.FinanceAmount,
  CASE @byJob WHEN 1 THEN J.sales_account ELSE P.sales_account END AS sales_account, CASE @byJob WHEN 1 THEN CONVERT(int, NULLIF(J.sales_subaccount, '')) ELSE P.sales_subaccount END AS sales_subaccount,
  D.Account AS discount_account, D.Subaccount AS discount_subaccount, T.sales_tax_account, T.sales_tax_subaccount
INTO #lines FROM #invoiced N
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = N.DocumentKey JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = R.BillingProfileKey
JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = N.DocumentKey AND L.VoidDate IS NULL
LEFT JOIN dbo.CodePayBill P ON P.Code = L.PayBillCode LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = L.JobBillCode
LEFT JOIN dbo.AR_DISCOUNT_TYPE D ON D.Code = L.discount_type LEFT JOIN dbo.CodeRMSalesTax T ON T.Code = L.TaxCode

INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting, Amount, credit_account, credit_subaccount)
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, 'AR-RECEIVABLE', 'AR-SALES', SUM(SLSAmount), sales_account, sales_subaccount
FROM #lines GROUP BY BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, sales_account, sales_subaccount
UNION ALL
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, 'AR-RECEIVABLE', 'AR-SALESTAX', SUM(TaxAmount), sales_tax_account, sales_tax_subaccount
FROM #lines GROUP BY BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, sales_tax_account, sales_tax_subaccount
UNION ALL
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, 'AR-RECEIVABLE', 'AR-FINANCECHG', SUM(FinanceAmount), NULL, NULL
FROM #lines GROUP BY BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting, Amount, debit_account, debit_subaccount)
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, 'AR-DISCOUNT', 'AR-RECEIVABLE', SUM(DiscountAmount), discount_account, discount_subaccount
FROM #lines GROUP BY BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, discount_account, discount_subaccount
IF @again IS NULL DELETE #ledger_event WHERE source_key IN (SELECT source_key FROM dbo.GL_SUBLEDGER WHERE module = 'AR')
EXEC dbo.GL_SUBLEDGER_ADD
GO
