IF OBJECT_ID('dbo.AR_LEDGER_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_LEDGER_ADD
GO
-- Tells the ledger of the lines of the documents in the caller's #invoiced (DocumentKey, Day): sales, discounts and
-- sales tax, and of the discount of the terms that the customer has taken already. Their lines count for the batch of
-- AR_DOCUMENT and, without a Day, on the document's date. A document is told once. With a Day its lines have changed:
-- what the ledger knew of it is taken back then, and told anew, in the company and department and on the accounts where it stands.
CREATE PROCEDURE dbo.AR_LEDGER_ADD AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
SELECT 'AR' AS module, DocumentKey AS source_key, Day AS post_date
INTO #ledger_undo
FROM #invoiced
WHERE Day IS NOT NULL
SELECT S.source_key, S.branch_id, S.posting_id, ISNULL(S.given_account, 0) AS given_account,
  MIN(S.Corporation) AS Corporation, MIN(S.Department) AS Department, MIN(L.Account) AS Account,
  MIN(L.Subaccount) AS Subaccount
INTO #standing
FROM #ledger_undo U
JOIN dbo.GL_SUBLEDGER S ON S.module = U.module AND S.source_key = U.source_key
OUTER APPLY (SELECT S.Account, S.Subaccount WHERE S.journal_pending > 0 OR S.journal_posted > 0) L -- the ledger has it
WHERE S.paid_key IS NULL AND S.is_undo = 0
GROUP BY S.source_key, S.branch_id, S.posting_id, ISNULL(S.given_account, 0)
EXEC dbo.GL_SUBLEDGER_UNDO
DECLARE @byJob bit
SET @byJob = CASE WHEN EXISTS (SELECT * FROM dbo.GL_CONFIGURATION WHERE ar_sales_source = 'B') THEN 1 ELSE 0 END
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
SELECT R.DocumentKey, R.BatchKey, ISNULL(N.Day, R.DocumentDate) AS DocumentDate, R.tax_group AS PRTaxGroupKey,
  L.BranchKey,
  L.SLSAmount, L.DiscountAmount, L.TaxAmount, L.FinanceAmount,
  CASE @byJob WHEN 1 THEN J.sales_account ELSE P.sales_account END AS sales_account,
  CASE @byJob WHEN 1 THEN CONVERT(int, NULLIF(J.sales_subaccount, '')) ELSE P.sales_subaccount END AS sales_subaccount,
  D.Account AS discount_account, D.Subaccount AS discount_subaccount, T.sales_tax_account, T.sales_tax_subaccount
INTO #lines
FROM #invoiced N
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = N.DocumentKey
JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = N.DocumentKey AND L.VoidDate IS NULL
LEFT JOIN dbo.CodePayBill P ON P.Code = L.PayBillCode
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = L.JobBillCode
LEFT JOIN dbo.AR_DISCOUNT_TYPE D ON D.Code = L.discount_type
LEFT JOIN dbo.CodeRMSalesTax T ON T.Code = L.TaxCode
WHERE N.Day IS NOT NULL
  OR NOT EXISTS (SELECT * FROM dbo.GL_SUBLEDGER S WHERE S.module = 'AR' AND S.source_key = N.DocumentKey)

INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date,
  debit_posting, credit_posting, Amount, credit_account, credit_subaccount)
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, 'AR-RECEIVABLE', 'AR-SALES',
  SUM(SLSAmount), sales_account, sales_subaccount
FROM #lines
GROUP BY BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, sales_account, sales_subaccount
UNION ALL
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, 'AR-RECEIVABLE', 'AR-SALESTAX',
  SUM(TaxAmount), sales_tax_account, sales_tax_subaccount
FROM #lines
GROUP BY BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, sales_tax_account, sales_tax_subaccount
UNION ALL
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, 'AR-RECEIVABLE', 'AR-FINANCECHG',
  SUM(FinanceAmount), NULL, NULL
FROM #lines
GROUP BY BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date,
  debit_posting, credit_posting, Amount, debit_account, debit_subaccount)
SELECT 'AR', BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, 'AR-DISCOUNT', 'AR-RECEIVABLE',
  SUM(DiscountAmount), discount_account, discount_subaccount
FROM #lines
GROUP BY BatchKey, DocumentKey, PRTaxGroupKey, BranchKey, DocumentDate, discount_account, discount_subaccount
UPDATE E
SET corporation = S.Corporation, department = S.Department
FROM #ledger_event E
JOIN #standing S ON S.source_key = E.source_key AND S.branch_id = E.branch_id AND S.posting_id = 'AR-RECEIVABLE'
EXEC dbo.GL_SUBLEDGER_ADD
UPDATE L
SET Account = S.Account, Subaccount = S.Subaccount, is_open = 0
FROM dbo.GL_SUBLEDGER L
JOIN #standing S ON S.source_key = L.source_key AND S.branch_id = L.branch_id AND S.posting_id = L.posting_id
  AND S.given_account = ISNULL(L.given_account, 0)
WHERE L.module = 'AR' AND L.is_open = 1 AND L.paid_key IS NULL AND S.Account > 0
DROP TABLE #ledger_event
SELECT R.DocumentKey, N.Day, 'AR-TERMS' AS posting_id, R.WriteOffAmount AS Amount, CONVERT(int, NULL) AS Account,
  CONVERT(int, NULL) AS Subaccount
INTO #let_off
FROM #invoiced N
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = N.DocumentKey AND R.IsWriteOffRecovered = 0 AND R.WriteOffAmount > 0
WHERE N.Day IS NOT NULL
EXEC dbo.AR_LEDGER_LET_OFF

-- What a credit has paid of another company's invoices was taken back as well.
SELECT A.document_id, X.applied_document_id, SUM(X.Amount) AS Amount, N.Day
INTO #paid_for
FROM #invoiced N
JOIN dbo.AR_APPLY A ON A.document_id = N.DocumentKey
JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
WHERE N.Day IS NOT NULL
GROUP BY A.document_id, X.applied_document_id, N.Day
EXEC dbo.AR_LEDGER_BETWEEN
GO
