IF OBJECT_ID('dbo.PR_BUILD_CREDITORS', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_CREDITORS
GO
-- Finds what ordinary creditors may get at most of each pay period that the caller's checks pay (#period, the states of
-- #pay), and puts it into its #creditors: the least of what the federal rule and those of the states say where people
-- work. Earlier checks of the period count. Kept: what these have left of its wages, which counts for the minimum that
-- must remain. Called by PR_BUILD_STEP02.
CREATE PROCEDURE dbo.PR_BUILD_CREDITORS @CheckDate datetime AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT State, GrossPercent / 100 AS Gross, DisposablePercent / 100 AS Disposable, AbovePercent / 100 AS Above,
  ProtectedHours * HourlyMinimum AS Protected
INTO #law
FROM (SELECT *, ROW_NUMBER() OVER (PARTITION BY State ORDER BY DateFrom DESC) AS Place
  FROM dbo.PR_TAX_FIGURE_CREDITORS
  WHERE DateFrom <= @CheckDate) V
WHERE Place = 1
SELECT P.EmployeeKey, P.PRTaxGroupKey, P.LastDay, 52.0 / F.PeriodsPerYear AS Weeks,
  P.Wages + ISNULL(SUM(E.Wages), 0) AS Gross,
  P.Wages - P.Taxes + ISNULL(SUM(H.ADE * E.Part), 0) AS ADE,
  ISNULL(SUM(H.DEDUCTIONSI * E.Part), 0) AS Taken, ROUND(ISNULL(SUM((H.ADE - H.DEDUCTIONS) * E.Part), 0), 2) AS Kept
INTO #debtor
FROM #period P
JOIN dbo.PR_TIMECARD_FREQUENCY F ON F.Code = P.Frequency
LEFT JOIN dbo.PRHist H ON H.EmployeeKey = P.EmployeeKey AND H.PRTaxGroupKey = P.PRTaxGroupKey
  AND H.CheckDate > DATEADD(day, -62, @CheckDate) AND H.VOIDDATETIME IS NULL AND H.GROSS > 0
OUTER APPLY (SELECT SUM(E.Amount * I.IsHere) AS Wages, SUM(E.Amount * I.IsHere) * 1.0 / NULLIF(SUM(E.Amount), 0) AS Part
  FROM dbo.PRHistEarn E
  JOIN dbo.CodePayBill K ON K.Code = E.EARNINGSKEY AND K.IsSubjectADE = 1
  CROSS APPLY (SELECT CASE WHEN E.WEEKENDING >= P.FirstDay AND E.WEEKENDING < DATEADD(day, 1, P.LastDay) THEN 1 ELSE 0
    END AS IsHere) I
  WHERE E.PRHistoryKey = H.PRHistoryKey) E
WHERE EXISTS (SELECT * FROM dbo.PR_WORK_BUILD_DUE D
  WHERE D.EmployeeKey = P.EmployeeKey AND D.PRTaxGroupKey = P.PRTaxGroupKey
    AND (D.Creditor = 'C' OR D.LeaveMinimum > 0))
GROUP BY P.EmployeeKey, P.PRTaxGroupKey, P.LastDay, F.PeriodsPerYear, P.Wages, P.Taxes
INSERT INTO #creditors (EmployeeKey, PRTaxGroupKey, Most, Kept)
SELECT D.EmployeeKey, D.PRTaxGroupKey, MIN(M.Most) - MAX(D.Taken), MAX(D.Kept)
FROM #debtor D
JOIN #pay S ON S.EmployeeKey = D.EmployeeKey AND S.PRTaxGroupKey = D.PRTaxGroupKey
JOIN #law L ON L.State IN ('US', S.StateUC)
CROSS APPLY (SELECT D.Gross * L.Gross AS Most
  UNION ALL SELECT D.ADE * L.Disposable
  UNION ALL SELECT (D.ADE - L.Protected * D.Weeks) * L.Above) M
GROUP BY D.EmployeeKey, D.PRTaxGroupKey, D.LastDay
GO
