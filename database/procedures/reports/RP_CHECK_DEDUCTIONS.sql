IF OBJECT_ID('dbo.RP_CHECK_DEDUCTIONS', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_CHECK_DEDUCTIONS
GO
-- What the checks of RP_CHECKS withhold from employees, taxes first. @year: also the sums of the check's year, with
-- what was withheld earlier in it.
CREATE PROCEDURE dbo.RP_CHECK_DEDUCTIONS @batch int, @taxgroup nvarchar(15), @mode int, @paytype int, @year bit = 0 AS
SET NOCOUNT ON
SELECT P.PRHistoryKey, D.DeductionKey, N.Name,
  SUM(CASE WHEN Y.PRHistoryKey = P.PRHistoryKey THEN D.Amount ELSE 0 END) AS Amount,
  SUM(D.Amount) AS YearAmount,
  MIN(CASE WHEN Y.PRHistoryKey = P.PRHistoryKey THEN D.LineKey ELSE 1000 END) AS LineKey
INTO #withheld
FROM dbo.CHECKS_TO_PRINT(@batch, @taxgroup, @mode, @paytype) P
JOIN dbo.PRHist Y
  ON Y.EmployeeKey = P.EmployeeKey
    AND (Y.PRHistoryKey = P.PRHistoryKey
      OR @year = 1
        AND Y.PRTaxGroupKey = P.PRTaxGroupKey
        AND Y.VOIDDATETIME IS NULL
        AND Y.CheckDate >= DATEADD(year, DATEDIFF(year, 0, P.CheckDate), 0)
        AND (Y.CheckDate < P.CheckDate OR Y.CheckDate = P.CheckDate AND Y.PRHistoryKey < P.PRHistoryKey))
JOIN dbo.PRHistDed D ON D.PRHistoryKey = Y.PRHistoryKey AND D.Responsible = 'E'
LEFT JOIN dbo.StateTaxNames N ON N.DeductionKey = D.DeductionKey AND N.State = D.MAGMEDIA01
GROUP BY P.PRHistoryKey, D.DeductionKey, N.Name
SELECT W.PRHistoryKey, COALESCE(W.Name, D.Description50, W.DeductionKey) AS Description, W.Amount, W.YearAmount
FROM #withheld W LEFT JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = W.DeductionKey
WHERE W.Amount <> 0 OR W.YearAmount <> 0
ORDER BY W.PRHistoryKey, W.LineKey, W.DeductionKey
GO
