IF OBJECT_ID('dbo.PR_BUILD_PRETAX', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_PRETAX
GO
-- Shares what is due before taxes over the timecard lines of the payroll run. The taxes are calculated from it, so it
-- must not turn out later that the pay cannot bear it: what creditors may take and the most that taxes can come to is
-- set aside.
CREATE PROCEDURE dbo.PR_BUILD_PRETAX AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT L.PRTaxGroupKey, L.EmployeeKey, L.TimecardDetailKey, L.Amount,
  SUM(L.Amount) OVER (PARTITION BY L.EmployeeKey, L.PRTaxGroupKey) AS Earnings
INTO #line
FROM dbo.PR_RUN_LINE L
JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode AND C.IsSubjectDEDUCTION = 1
WHERE L.Amount > 0
CREATE INDEX IX_line ON #line (EmployeeKey, PRTaxGroupKey)

SELECT W.EmployeeKey, W.PRTaxGroupKey, W.DeductionKey, W.AmountRequired, W.DueKey,
  SUM(W.AmountRequired) OVER (PARTITION BY W.EmployeeKey, W.PRTaxGroupKey
    ORDER BY W.DueKey ROWS UNBOUNDED PRECEDING) AS UpTo
INTO #pretax FROM dbo.PR_WORK_BUILD_DUE W JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = W.DeductionKey
WHERE W.AmountRequired > 0 AND W.ArrearsKey IS NULL
  AND 1 IN (D.IsPretaxFIT, D.IsPretaxOASDI, D.IsPretaxMED, D.IsPretaxFUTA, D.IsPretaxSIT, D.IsPretaxSUI, D.IsPretaxSDI,
    D.IsPretaxSOP1, D.IsPretaxSOP2, D.IsPretaxSOP3,
  D.IsPretaxCITY, D.IsPretaxCOUNTY, D.IsPretaxSCHOOL, D.IsPretaxLO)

-- Social security and Medicare may be owed on all pay, income taxes come to less than 40 % of what is left.
SELECT E.EmployeeKey, E.PRTaxGroupKey,
  E.Earnings - (E.Earnings * 0.0765 + CASE WHEN C.Due < E.Earnings * P.Share THEN C.Due ELSE E.Earnings * P.Share
    END) / 0.6 AS Most
INTO #most
FROM (SELECT DISTINCT EmployeeKey, PRTaxGroupKey, Earnings FROM #line) E
LEFT JOIN dbo.EmployeePRMaster M ON M.Employee_ID = E.EmployeeKey
CROSS APPLY (SELECT CASE WHEN M.ADEPercent > 0 THEN M.ADEPercent / 100 ELSE 0.25 END AS Share) P
CROSS APPLY (SELECT ISNULL(SUM(D.Due), 0) AS Due
  FROM (SELECT CASE WHEN W.NetPercent IS NULL THEN W.AmountRequired ELSE E.Earnings * W.NetPercent / 100 END AS Due
  FROM dbo.PR_WORK_BUILD_DUE W
  WHERE W.EmployeeKey = E.EmployeeKey AND W.PRTaxGroupKey = E.PRTaxGroupKey AND W.IsVoluntary = 0) D) C
UPDATE W
SET PretaxAmount = CASE WHEN P.UpTo <= M.Most THEN P.AmountRequired WHEN P.UpTo - P.AmountRequired >= M.Most THEN 0
  ELSE ROUND(M.Most - P.UpTo + P.AmountRequired, 2, 1) END
FROM dbo.PR_WORK_BUILD_DUE W
JOIN #pretax P ON P.DueKey = W.DueKey
JOIN #most M ON M.EmployeeKey = W.EmployeeKey AND M.PRTaxGroupKey = W.PRTaxGroupKey

-- Each line bears its share by pay, the last one the rest.
SELECT L.PRTaxGroupKey, L.EmployeeKey, P.DeductionKey, L.TimecardDetailKey, P.Amount,
  ROUND(P.Amount * L.Amount / NULLIF(L.Earnings, 0), 2) AS Share,
  ROW_NUMBER() OVER (PARTITION BY L.EmployeeKey, L.PRTaxGroupKey, P.DeductionKey
  ORDER BY L.TimecardDetailKey DESC) AS FromEnd
INTO #share
FROM (SELECT EmployeeKey, PRTaxGroupKey, DeductionKey, SUM(PretaxAmount) AS Amount FROM dbo.PR_WORK_BUILD_DUE
  WHERE PretaxAmount > 0 GROUP BY EmployeeKey, PRTaxGroupKey, DeductionKey) P
JOIN #line L ON L.EmployeeKey = P.EmployeeKey AND L.PRTaxGroupKey = P.PRTaxGroupKey
INSERT INTO dbo.PR_WORK_BUILD_DEDUCTION (PRTaxGroupKey, EmployeeKey, DeductionKey, TimecardDetailKey, Amount)
SELECT PRTaxGroupKey, EmployeeKey, DeductionKey, TimecardDetailKey,
  Share + CASE FromEnd WHEN 1 THEN Amount - SUM(Share) OVER (PARTITION BY EmployeeKey, PRTaxGroupKey, DeductionKey)
    ELSE 0 END
FROM #share
GO
