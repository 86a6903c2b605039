IF OBJECT_ID('dbo.PR_LEDGER_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_LEDGER_ADD
GO
-- Tells the ledger of the checks in the caller's #issued (PRHistoryKey): wages, the employee's taxes and deductions,
-- the employer's taxes and workers' compensation. Each check is told once. What a check below zero was lifted by isn't
-- wages: its deduction brings it back to the same account.
CREATE PROCEDURE dbo.PR_LEDGER_ADD AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
DECLARE @byJob bit
SET @byJob = CASE WHEN EXISTS (SELECT * FROM dbo.GL_CONFIGURATION WHERE payroll_wages_source = 'B') THEN 1 ELSE 0 END
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
SELECT H.PRHistoryKey, RTRIM(H.PRHistoryKey) AS source_key, H.BatchKey, H.PRTaxGroupKey,
  ISNULL(H.IssueDate, H.CheckDate) AS IssueDate
INTO #checks
FROM #issued I
JOIN dbo.PRHist H ON H.PRHistoryKey = I.PRHistoryKey
WHERE NOT EXISTS (SELECT * FROM dbo.GL_SUBLEDGER S WHERE S.module = 'PR' AND S.source_key = RTRIM(I.PRHistoryKey))
-- The account on which a deduction is owed: its vendor's bill clears that one (0: that of the posting).
UPDATE L SET pr_cr_account = ISNULL(K.deduction_account, 0)
FROM #checks H
JOIN dbo.PRHistDed L ON L.PRHistoryKey = H.PRHistoryKey
JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = L.DeductionKey AND K.Classification = 'O'

INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, Amount,
  debit_account, debit_subaccount)
SELECT 'PR', H.BatchKey, H.source_key, H.PRTaxGroupKey, E.BranchKey, H.IssueDate, E.Posting, SUM(E.Amount), E.Account,
  E.Subaccount
FROM #checks H
JOIN (SELECT L.PRHistoryKey, L.BranchKey, L.Amount,
    CASE WHEN A.Code IS NULL THEN 'PR-WAGES-DR' ELSE 'PR-DED-CR' END AS Posting,
    CASE
      WHEN A.Code IS NOT NULL THEN K.deduction_account
      WHEN @byJob = 1 THEN J.wages_account
      ELSE P.wages_account
    END AS Account,
    CASE
      WHEN A.Code IS NOT NULL THEN K.deduction_subaccount
      WHEN @byJob = 1 THEN CONVERT(int, NULLIF(J.wages_subaccount, ''))
      ELSE P.wages_subaccount
    END AS Subaccount
  FROM dbo.PRHistEarn L
  LEFT JOIN dbo.CodePayBill P ON P.Code = L.EARNINGSKEY
  LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = L.JobBillCode
  LEFT JOIN dbo.PR_ADVANCE_CODE A ON A.Kind = 'E' AND A.Code = L.EARNINGSKEY
  LEFT JOIN dbo.PR_ADVANCE_CODE R ON R.Kind = 'D' AND A.Code IS NOT NULL
  LEFT JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = R.Code) E ON E.PRHistoryKey = H.PRHistoryKey
GROUP BY H.BatchKey, H.source_key, H.PRTaxGroupKey, E.BranchKey, H.IssueDate, E.Posting, E.Account, E.Subaccount

-- The employee's part is taken from the wages, the employer's costs as much again.
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, Amount,
  debit_account, debit_subaccount, credit_posting, credit_account, credit_subaccount)
SELECT 'PR', H.BatchKey, H.source_key, H.PRTaxGroupKey, D.BranchKey, H.IssueDate, 'PR-' + D.Tax + '-CR', -SUM(D.Amount),
  P.Account, P.Subaccount, CASE D.Responsible WHEN 'M' THEN 'PR-' + D.Tax + '-DR' END,
  CASE D.Responsible WHEN 'M' THEN A.expense_account END,
  CASE D.Responsible WHEN 'M' THEN CONVERT(int, NULLIF(A.expense_subaccount, '')) END
FROM #checks H
JOIN (SELECT L.PRHistoryKey, L.BranchKey, L.Responsible, L.Amount, L.MAGMEDIA01, K.deduction_account,
    K.deduction_subaccount,
    CASE
      WHEN L.DeductionKey IN ('OASDI', 'MEDICARE') THEN 'FICA'
      WHEN L.DeductionKey IN ('FIT', 'FUTA', 'SUI', 'SDI', 'SOP1', 'SOP2', 'SOP3', 'WC') THEN L.DeductionKey
      WHEN K.Classification LIKE 'F%' THEN 'FIT'
      WHEN K.Classification LIKE 'S%' THEN 'SIT'
      WHEN K.Classification LIKE 'L%' THEN 'LOCAL'
      ELSE 'DED'
    END AS Tax
  FROM dbo.PRHistDed L
  LEFT JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = L.DeductionKey) D ON D.PRHistoryKey = H.PRHistoryKey
LEFT JOIN dbo.PR_TAX_ACCOUNT A ON A.Tax = D.Tax AND A.Place = D.MAGMEDIA01
CROSS APPLY (SELECT ISNULL(A.payable_account, D.deduction_account) AS Account,
    CASE
      WHEN A.payable_account IS NULL THEN D.deduction_subaccount
      ELSE CONVERT(int, NULLIF(A.payable_subaccount, ''))
    END AS Subaccount) P
GROUP BY H.BatchKey, H.source_key, H.PRTaxGroupKey, D.BranchKey, H.IssueDate, D.Responsible, D.Tax, A.expense_account,
  A.expense_subaccount, P.Account, P.Subaccount

-- What is left is owed to the employee.
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, Amount)
SELECT module, batch_id, source_key, tax_group, branch_id, post_date, 'PR-WAGES-CR', -SUM(Amount)
FROM #ledger_event
WHERE credit_posting IS NULL
GROUP BY module, batch_id, source_key, tax_group, branch_id, post_date

EXEC dbo.GL_SUBLEDGER_ADD
GO
