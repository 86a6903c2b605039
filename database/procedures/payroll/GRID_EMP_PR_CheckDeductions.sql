IF OBJECT_ID('dbo.GRID_EMP_PR_CheckDeductions', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EMP_PR_CheckDeductions
GO
-- Deductions of a check.
CREATE PROCEDURE dbo.GRID_EMP_PR_CheckDeductions @sort nvarchar(100) = '1', @check int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.Description50 AS Description, D.Amount, CASE D.Responsible WHEN 'M' THEN 'Employer' ELSE 'Employee'
  END AS Responsible, D.Comment50 AS Comment, D.WEEKENDING AS [Week Ending]
INTO #rows
FROM dbo.PRHistDed D
JOIN dbo.PR_DEDUCTION P ON P.DeductionKey = D.DeductionKey
WHERE D.PRHistoryKey = @check AND P.Classification LIKE 'O%'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
