IF OBJECT_ID('dbo.RP_CHECK_DEDUCTIONS', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_CHECK_DEDUCTIONS
GO
-- What the checks of RP_CHECKS withhold from employees, taxes first. @year: also the sums of the check's year, with
-- what was withheld earlier in it. An advance is in the year's net, but not in its gross: only what is still to be
-- repaid of it stands between the two.
CREATE PROCEDURE dbo.RP_CHECK_DEDUCTIONS @batch int, @taxgroup nvarchar(15), @mode int, @paytype int, @year bit = 0 AS
SET NOCOUNT ON
SELECT P.PRHistoryKey, Y.PRHistoryKey AS Counted
INTO #check
FROM dbo.CHECKS_TO_PRINT(@batch, @taxgroup, @mode, @paytype) P
JOIN dbo.PRHist Y
  ON Y.EmployeeKey = P.EmployeeKey
    AND (Y.PRHistoryKey = P.PRHistoryKey
      OR @year = 1
        AND Y.PRTaxGroupKey = P.PRTaxGroupKey
        AND Y.VOIDDATETIME IS NULL
        AND Y.CheckDate >= DATEADD(year, DATEDIFF(year, 0, P.CheckDate), 0)
        AND (Y.CheckDate < P.CheckDate OR Y.CheckDate = P.CheckDate AND Y.PRHistoryKey < P.PRHistoryKey))
SELECT C.PRHistoryKey, D.DeductionKey, N.Name,
  SUM(CASE WHEN C.Counted = C.PRHistoryKey THEN D.Amount ELSE 0 END) AS Amount,
  SUM(D.Amount) AS YearAmount,
  MIN(CASE WHEN C.Counted = C.PRHistoryKey THEN D.LineKey ELSE 1000 END) AS LineKey
INTO #withheld
FROM #check C
JOIN dbo.PRHistDed D ON D.PRHistoryKey = C.Counted AND D.Responsible = 'E'
LEFT JOIN dbo.StateTaxNames N ON N.DeductionKey = D.DeductionKey AND N.State = D.MAGMEDIA01
GROUP BY C.PRHistoryKey, D.DeductionKey, N.Name
IF @year = 1
  INSERT INTO #withheld (PRHistoryKey, DeductionKey, Amount, YearAmount, LineKey)
  SELECT C.PRHistoryKey, K.Code, 0, -A.Amount, 1000
  FROM #check C
  JOIN dbo.PR_ADVANCE A ON A.PRHistoryKey = C.Counted
  JOIN dbo.PR_ADVANCE_CODE K ON K.Kind = 'D'
SELECT W.PRHistoryKey, COALESCE(W.Name, D.Description50, W.DeductionKey) AS Description, SUM(W.Amount) AS Amount,
  SUM(W.YearAmount) AS YearAmount
FROM #withheld W
LEFT JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = W.DeductionKey
GROUP BY W.PRHistoryKey, W.DeductionKey, W.Name, D.Description50
HAVING SUM(W.Amount) <> 0 OR SUM(W.YearAmount) <> 0
ORDER BY W.PRHistoryKey, MIN(W.LineKey), W.DeductionKey
GO
