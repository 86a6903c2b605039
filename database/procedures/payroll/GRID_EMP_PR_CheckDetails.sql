IF OBJECT_ID('dbo.GRID_EMP_PR_CheckDetails', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EMP_PR_CheckDetails
GO
-- All lines of a check: earnings, taxes, deductions.
CREATE PROCEDURE dbo.GRID_EMP_PR_CheckDetails @sort nvarchar(100) = '9,2', @check int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 'Earnings' AS Kind, P.Description, E.Units, E.Rate, E.Amount, 'Employer' AS [Paid By],
  E.WEEKENDING AS [Week Ending], E.CMNAME AS Customer, 1 AS Place
INTO #rows
FROM dbo.PRHistEarn E
LEFT JOIN dbo.CodePayBill P ON P.Code = E.EARNINGSKEY
WHERE E.PRHistoryKey = @check
UNION ALL
SELECT
  CASE WHEN P.Classification LIKE 'O%' THEN 'Deduction' ELSE 'Tax' END,
  COALESCE(N.Name, P.Description50, D.DeductionKey), NULL, NULL, D.Amount,
  CASE D.Responsible WHEN 'M' THEN 'Employer' ELSE 'Employee' END,
  D.WEEKENDING, NULL,
  CASE WHEN P.Classification LIKE 'O%' THEN 3 ELSE 2 END
FROM dbo.PRHistDed D
LEFT JOIN dbo.PR_DEDUCTION P ON P.DeductionKey = D.DeductionKey
LEFT JOIN dbo.StateTaxNames N ON N.DeductionKey = D.DeductionKey AND N.State = D.MAGMEDIA01
WHERE D.PRHistoryKey = @check
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
