IF OBJECT_ID('dbo.GRID_EMP_PR_CheckTaxes', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EMP_PR_CheckTaxes
GO
-- Taxes of a check.
CREATE PROCEDURE dbo.GRID_EMP_PR_CheckTaxes @sort nvarchar(100) = '1', @check int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(N.Name, P.Description50) AS Description, D.Amount,
  CASE D.Responsible WHEN 'M' THEN 'Employer' ELSE 'Employee' END AS Responsible,
  D.Comment50 AS Comment, D.WEEKENDING AS [Week Ending]
INTO #rows
FROM dbo.PRHistDed D
JOIN dbo.PR_DEDUCTION P ON P.DeductionKey = D.DeductionKey
LEFT JOIN dbo.StateTaxNames N ON N.DeductionKey = D.DeductionKey AND N.State = D.MAGMEDIA01
WHERE D.PRHistoryKey = @check AND LEFT(P.Classification, 1) IN ('F', 'S', 'W', 'L')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
