IF OBJECT_ID('dbo.RP_PR003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_PR003
GO
-- Taxes and deductions of the checks of a time, as what employees and the company owe.
CREATE PROCEDURE dbo.RP_PR003 @from datetime, @to datetime, @company nvarchar(15) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT G.Company, CASE WHEN D.Responsible = 'M' THEN 2 ELSE 1 END AS Part,
  CASE WHEN D.Responsible = 'M' THEN 'Paid by the company' ELSE 'Withheld from employees' END AS Payer,
    ISNULL(K.Description50, D.DeductionKey) AS Deduction, COUNT(DISTINCT H.EmployeeKey) AS Employees,
    SUM(D.EARNINGSTAXED) AS Wages, SUM(D.Amount) AS Amount
FROM dbo.PRHist H
JOIN dbo.PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey
LEFT JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = D.DeductionKey
LEFT JOIN dbo.RPT_COMPANY G ON G.PRTaxGroupKey = H.PRTaxGroupKey
WHERE H.CheckDate >= @from AND H.CheckDate < DATEADD(day, 1, @to) AND H.VOIDDATETIME IS NULL
  AND (@company = '(ALL)' OR H.PRTaxGroupKey = @company)
  AND (H.BranchKey IS NULL OR H.BranchKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
GROUP BY G.Company, CASE WHEN D.Responsible = 'M' THEN 2 ELSE 1 END,
  CASE WHEN D.Responsible = 'M' THEN 'Paid by the company' ELSE 'Withheld from employees' END,
  ISNULL(K.Description50, D.DeductionKey)
ORDER BY G.Company, Part, Deduction
GO
