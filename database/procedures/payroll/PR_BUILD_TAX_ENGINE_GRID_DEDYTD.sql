IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_DEDYTD', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_DEDYTD
GO
-- What the employees whom this connection pays have earned and paid in the year of the check date. Checks without a
-- number count; what void ones had used of a limit is told by itself. Disability insurance that a state limits by the
-- week has a row for each. Weeks that are paid again have rows of their own, whenever they were paid.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_DEDYTD @date datetime AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(H.PRTaxGroupKey) + '*' + H.EmployeeKey + '*' + RTRIM(D.DeductionKey) + '-' + D.Responsible
         + R.Reported AS [Key],
       CONVERT(bigint, SUM(D.Amount * V.Counts) * 100) AS Amount,
       CONVERT(bigint, SUM(D.EARNINGSTAXED * V.Counts) * 100) AS EarningsTaxed,
       CONVERT(bigint, SUM(D.EARNINGSUSED * V.Counts) * 100) AS EarningsUsed,
       CONVERT(bigint, SUM(D.EARNINGSUSED * (1 - V.Counts)) * 100) AS EarningsVoided
FROM dbo.PRHist H
JOIN dbo.PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey
JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = D.DeductionKey
CROSS APPLY (SELECT CASE WHEN D.DeductionKey = 'WC' OR K.Classification = 'S' AND D.DeductionKey = D.MAGMEDIA01
                         THEN '-' + RTRIM(D.MAGMEDIA01)
                         WHEN D.DeductionKey = 'SDI' AND D.MAGMEDIA01 IN ('NY', 'HI')
                         THEN '*' + CONVERT(char(8), D.WEEKENDING, 112) ELSE '' END AS Reported) R
CROSS APPLY (SELECT CASE WHEN H.VOIDDATETIME IS NULL THEN 1 ELSE 0 END AS Counts) V
WHERE K.Classification <> 'O'
  AND H.CheckDate >= DATEADD(year, DATEDIFF(year, 0, @date), 0)
  AND H.CheckDate < DATEADD(year, DATEDIFF(year, 0, @date) + 1, 0)
  AND H.EmployeeKey IN (SELECT EmployeeKey FROM dbo.PR_RUN_LINE)
GROUP BY H.PRTaxGroupKey, H.EmployeeKey, D.DeductionKey, D.Responsible, R.Reported
UNION ALL
SELECT RTRIM(H.PRTaxGroupKey) + '*' + H.EmployeeKey + '*' + RTRIM(D.DeductionKey) + '*'
         + CONVERT(char(8), D.WEEKENDING, 112) + '*' + L.Frequency,
       CONVERT(bigint, SUM(D.Amount) * 100),
       CONVERT(bigint, SUM(D.EARNINGSTAXED) * 100),
       CONVERT(bigint, SUM(D.EARNINGSUSED) * 100),
       0
FROM (SELECT DISTINCT PRTaxGroupKey, EmployeeKey, WeekEnding, Frequency FROM dbo.PR_RUN_LINE) L
JOIN dbo.PRHist H ON H.EmployeeKey = L.EmployeeKey AND H.PRTaxGroupKey = L.PRTaxGroupKey
  AND H.CheckDate > DATEADD(day, -31, L.WeekEnding) -- a week may be paid before it ends
JOIN dbo.PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey AND D.WEEKENDING = L.WeekEnding
JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = D.DeductionKey
WHERE K.Classification <> 'O'
  AND D.Responsible = 'E'
  AND D.DeductionKey NOT IN ('SDI', 'WC')
  AND H.VOIDDATETIME IS NULL
  AND EXISTS (SELECT * FROM dbo.PRHistEarn E WHERE E.PRHistoryKey = H.PRHistoryKey AND E.WEEKENDING = L.WeekEnding
    AND LEFT(E.Frequency, 1) = L.Frequency)
GROUP BY H.PRTaxGroupKey, H.EmployeeKey, D.DeductionKey, D.WEEKENDING, L.Frequency
GO
