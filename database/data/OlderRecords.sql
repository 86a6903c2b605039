-- What older versions of the program left out of their records.
-- An invoice line is booked on the day of its invoice.
UPDATE L
SET AccountingDate = I.DocumentDate
FROM dbo.AR_INVOICE_DETAIL L
JOIN dbo.AR_INVOICE I ON I.DocumentKey = L.DocumentKey
WHERE L.AccountingDate IS NULL
GO
-- An invoice keeps the terms of its day; for older ones those of the update are the best guess.
UPDATE I
SET TermsDays = T.DiscountDays,
  TermsPercent = CASE WHEN T.DiscountType = 'DAYS' AND T.DiscountCalc = 'PERCENT' THEN T.DiscountPercent ELSE 0 END
FROM dbo.AR_INVOICE I
JOIN dbo.CodeRMPaymentTerms T ON T.Code = I.TermsCode
WHERE I.TermsPercent IS NULL
GO
-- A receivable belongs to the company whose ledger has it.
UPDATE D
SET tax_group = ISNULL((SELECT MAX(tax_group)
    FROM dbo.GL_SUBLEDGER
    WHERE module = 'AR' AND source_key = D.DocumentKey AND posting_id = 'AR-RECEIVABLE'),
  B.PRTaxGroupKey)
FROM dbo.AR_DOCUMENT D
JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = D.BillingProfileKey
WHERE D.tax_group IS NULL
GO
-- What the bank had paid out before a check was voided is to come back on its statement, as PR_VOID_CHECKS has it.
UPDATE P
SET ReconcileStatus = CASE P.ReconcileStatus WHEN 'R' THEN 'R' ELSE 'N' END,
  VoidReconcileStatus = CASE WHEN P.ReconcileStatus = 'R' OR COALESCE(P.DDTRANBATCHKEY, P.PCTRANBATCHKEY) > 0 THEN 'N'
  END
FROM dbo.PRHistPaid P
JOIN dbo.PRHist H ON H.PRHistoryKey = P.PRHistoryKey
WHERE H.VOIDDATETIME IS NOT NULL AND P.ReconcileStatus <> 'N' AND P.VoidReconcileStatus IS NULL
GO
-- What takes a void entry of a checkbook back has its own place on a bank statement.
UPDATE dbo.GL_CHECKBOOK_REGISTER
SET VoidReconcileStatus = CASE ReconcileStatus WHEN 'R' THEN 'R' ELSE 'N' END
WHERE IsVoid = 1 AND Type <> 'PR' AND VoidReconcileStatus IS NULL
GO
-- What a customer's work has cost includes the vendors' part, which AR_SUMMARY_REFRESH had left out.
EXEC dbo.AR_SUMMARY_REFRESH
GO
-- A ledger line has the company and department of its day; for older ones those of today are the best guess.
UPDATE S
SET Corporation = ISNULL(S.Corporation, G.corporation), Department = ISNULL(S.Department, B.department)
FROM dbo.GL_SUBLEDGER S
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = S.tax_group
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = S.branch_id
WHERE S.Corporation IS NULL AND G.corporation IS NOT NULL OR S.Department IS NULL AND B.department IS NOT NULL
GO
-- What was paid before the ledger was told where it had been owed clears there now: on today's date, for older months may
-- be closed.
IF NOT EXISTS (SELECT * FROM dbo.GL_SUBLEDGER WHERE paid_key > '')
BEGIN
  SELECT A.document_id, X.applied_document_id, SUM(X.Amount) AS Amount, CONVERT(date, GETDATE()) AS Day
  INTO #paid_for
  FROM dbo.AR_APPLY A
  JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
  GROUP BY A.document_id, X.applied_document_id
  HAVING SUM(X.Amount) > 0
  EXEC dbo.AR_LEDGER_BETWEEN
  SELECT 'AP' AS module, P.BATCH_ID AS batch_id, RTRIM(P.document_id) AS payer_key,
    RTRIM(A.applied_document_id) AS paid_key, CONVERT(date, GETDATE()) AS post_date, -SUM(A.Amount) AS Amount
  INTO #settled
  FROM dbo.AP_APPLY A
  JOIN dbo.AP_DOCUMENT P ON P.document_id = ISNULL(A.from_document_id, A.document_id)
  GROUP BY P.BATCH_ID, P.document_id, A.applied_document_id
  HAVING SUM(A.Amount) < 0
  SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
  EXEC dbo.GL_SUBLEDGER_SETTLE
  DROP TABLE #paid_for
  DROP TABLE #settled
  DROP TABLE #ledger_event
END
GO
-- People in processing once filled the shifts that they were put on, and gave employees the end of a job to come.
EXEC dbo.COUNT_SOFT_BOOKINGS
GO
-- Who has no purchase order may get one until the hours are billed: an assignment from its order, a timecard from both.
-- Timecards once left an empty one.
UPDATE dbo.OrderAssignment SET PurchaseOrder = NULL, ModifyDatetime = ModifyDatetime WHERE PurchaseOrder = ''
UPDATE dbo.OrderMaster SET PurchaseOrder = NULL, ModifyDatetime = ModifyDatetime WHERE PurchaseOrder = ''
GO
-- Creditors once got the same in every state. Where a state leaves them less, an office that collects support must not be
-- taken for one: older vendors tell by their names. The figures for creditors come after this, so it happens once.
UPDATE V
SET ACH_ChildSupportOnly = 1
FROM dbo.VendorAffiliated V
WHERE (V.Vendor_Name LIKE '%disbursement unit%' OR V.Vendor_Name LIKE '%child support%'
    OR V.Vendor_Name LIKE '%family support%' OR V.Vendor_Name LIKE '%support payment%')
  AND EXISTS (SELECT * FROM dbo.PR_DEDUCTION_EMPLOYEE E
    JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = E.DeductionKey AND D.Classification = 'O' AND D.IsVoluntary = 0
    WHERE E.APVENDORKEY = V.Vendor_ID AND ISNULL(D.Creditor, 'C') = 'C') -- the oldest don't say yet whose they are
  AND NOT EXISTS (SELECT * FROM dbo.PR_TAX_FIGURE_CREDITORS)
GO
