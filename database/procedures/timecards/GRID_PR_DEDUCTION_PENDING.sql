IF OBJECT_ID('dbo.GRID_PR_DEDUCTION_PENDING', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PR_DEDUCTION_PENDING
GO
-- Deductions that wait for a check of an employee: those of an opened week for the one that pays its hours.
CREATE PROCEDURE dbo.GRID_PR_DEDUCTION_PENDING @sort nvarchar(100) = '2', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.RowKey AS [Row Key], P.DeductionKey AS Deduction, D.Description50 AS Description,
  CASE M.Method
    WHEN 'P' THEN CONVERT(nvarchar(20), CONVERT(decimal(12, 3), V.Amount)) + ' %'
    ELSE '$' + CONVERT(nvarchar(20), CONVERT(money, V.Amount), 1)
  END AS Amount,
  P.Weekending AS [Week Ending], P.PRTaxGroupKey AS Company, P.Comment50 AS Comment
INTO #rows
FROM dbo.PR_DEDUCTION_EMPLOYEE_PENDING P
JOIN dbo.ClaimPeriods V ON V.ClaimKey = P.RowKey
LEFT JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = P.DeductionKey
LEFT JOIN dbo.PR_DEDUCTION_CLASSIFICATION_CALCULATION M
  ON M.Classification = D.Classification AND M.CalculationKey = D.Step01
WHERE P.EmployeeKey = @employee AND V.IsDue = 1 -- else the employee's deduction has been deleted or has ended since
  AND NOT EXISTS (SELECT * FROM dbo.PaidOffDebts O
    WHERE O.EmployeeKey = P.EmployeeKey AND O.PRTaxGroupKey = P.PRTaxGroupKey AND O.DeductionKey = P.DeductionKey)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
