IF OBJECT_ID('dbo.RP_PR003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_PR003
GO
-- Taxes and deductions of the checks of a time, as what employees and the company owe. What a state gets besides income
-- tax has a line for each, and so has federal unemployment tax, whose return tells them (Form 940, Schedule A);
-- UpToLimit are the wages that the tax is taken of. What comes back of a former year is no part of this year's returns.
-- An advance is taken off where it is repaid.
CREATE PROCEDURE dbo.RP_PR003 @from datetime, @to datetime, @company nvarchar(15) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT PRHistoryKey, PRTaxGroupKey, EmployeeKey, CheckDate
INTO #check
FROM dbo.PRHist
WHERE CheckDate >= @from
  AND CheckDate < DATEADD(day, 1, @to)
  AND VOIDDATETIME IS NULL
  AND (@company = '(ALL)' OR PRTaxGroupKey = @company)
  AND (BranchKey IS NULL OR BranchKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))

SELECT G.Company, T.Part,
  CASE T.Part WHEN 2 THEN 'Paid by the employer' ELSE 'Withheld from employees' END AS Payer,
  T.Deduction, COUNT(DISTINCT T.EmployeeKey) AS Employees, NULLIF(SUM(T.EARNINGSTAXED), 0) AS Wages,
  NULLIF(SUM(T.EARNINGSUSED), 0) AS UpToLimit, SUM(T.Amount) AS Amount
FROM (SELECT H.PRTaxGroupKey, H.EmployeeKey,
    CASE WHEN D.Responsible = 'M' THEN 2 ELSE 1 END AS Part,
    ISNULL(N.Name,
      ISNULL(K.Description50, D.DeductionKey)
        + CASE
            WHEN D.DeductionKey IN ('FUTA', 'SUI', 'SDI', 'SOP1', 'SOP2', 'SOP3')
              THEN ISNULL(', ' + RTRIM(D.MAGMEDIA01), '')
            ELSE ''
          END)
      + CASE
          WHEN K.Classification <> 'O' AND D.WEEKENDING < DATEFROMPARTS(YEAR(H.CheckDate), 1, 8)
            AND EXISTS (SELECT * FROM dbo.PR_REPAID_WEEK W
              WHERE W.PRHistoryKey = D.PRHistoryKey AND W.WEEKENDING = D.WEEKENDING) THEN ', former year'
          ELSE ''
        END AS Deduction,
    D.EARNINGSTAXED, D.EARNINGSUSED, D.Amount
  FROM #check H
  JOIN dbo.PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey
  LEFT JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = D.DeductionKey
  LEFT JOIN dbo.StateTaxNames N ON N.DeductionKey = D.DeductionKey AND N.State = D.MAGMEDIA01
  UNION ALL
  SELECT H.PRTaxGroupKey, H.EmployeeKey, 1, K.Description50, 0, 0, -A.Amount
  FROM #check H
  JOIN dbo.PR_ADVANCE A ON A.PRHistoryKey = H.PRHistoryKey
  JOIN dbo.PR_ADVANCE_CODE V ON V.Kind = 'D'
  JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = V.Code) T
LEFT JOIN dbo.RPT_COMPANY G ON G.PRTaxGroupKey = T.PRTaxGroupKey
GROUP BY G.Company, T.Part, T.Deduction
ORDER BY G.Company, T.Part, T.Deduction
GO
