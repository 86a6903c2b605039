-- What older versions of the program left out of their records.
-- An invoice line is booked on the day of its invoice.
UPDATE L
SET AccountingDate = I.DocumentDate
FROM dbo.AR_INVOICE_DETAIL L
JOIN dbo.AR_INVOICE I ON I.DocumentKey = L.DocumentKey
WHERE L.AccountingDate IS NULL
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
-- People in processing once filled the shifts that they were put on, and gave employees the end of a job to come.
EXEC dbo.COUNT_SOFT_BOOKINGS
GO
