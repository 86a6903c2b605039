IF OBJECT_ID('dbo.GRID_PR_ARREARS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PR_ARREARS
GO
-- Employees in arrears with a deduction. The last column holds the statement that clears them; what employees get back
-- stays.
CREATE PROCEDURE dbo.GRID_PR_ARREARS @sort nvarchar(100) = '2', @company nvarchar(15) = NULL,
  @deduction nvarchar(20) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS Clear, RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, MAX(P.Description50) AS Deduction,
  A.PRTaxGroupKey AS Company, MIN(A.WeekEnding) AS [Oldest Week], MAX(A.WeekEnding) AS [Latest Week], COUNT(*) AS Weeks,
  SUM(A.Amount) AS Amount, SUM(A.Balance) AS Balance,
  'EXECUTE PR_ARREARS_CLEAR ' + QUOTENAME(A.EmployeeKey, '''') + ', ' + QUOTENAME(A.PRTaxGroupKey, '''') + ', '
    + QUOTENAME(A.DeductionKey, '''') AS Statement
INTO #rows
FROM dbo.PR_DEDUCTION_EMPLOYEE_ARREARS A
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.EmployeeKey
LEFT JOIN dbo.PR_DEDUCTION P ON P.DeductionKey = A.DeductionKey
WHERE A.PRTaxGroupKey = @company AND @deduction IN ('(ALL)', A.DeductionKey) AND A.Balance <> 0
GROUP BY RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name), A.EmployeeKey, A.PRTaxGroupKey, A.DeductionKey
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
