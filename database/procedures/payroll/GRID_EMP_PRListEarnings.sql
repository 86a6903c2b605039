IF OBJECT_ID('dbo.GRID_EMP_PRListEarnings', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EMP_PRListEarnings
GO
-- Earnings of an employee by pay code.
CREATE PROCEDURE dbo.GRID_EMP_PRListEarnings @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(P.Description, E.EARNINGSKEY) AS [Pay Code],
  SUM(CASE WHEN YEAR(H.CheckDate) = YEAR(GETDATE()) THEN E.Units ELSE 0 END) AS [This Year Hours],
  SUM(CASE WHEN YEAR(H.CheckDate) = YEAR(GETDATE()) THEN E.Amount ELSE 0 END) AS [This Year],
  SUM(CASE WHEN YEAR(H.CheckDate) = YEAR(GETDATE()) - 1 THEN E.Units ELSE 0 END) AS [Last Year Hours],
  SUM(CASE WHEN YEAR(H.CheckDate) = YEAR(GETDATE()) - 1 THEN E.Amount ELSE 0 END) AS [Last Year],
  SUM(E.Units) AS [All Hours], SUM(E.Amount) AS [All]
INTO #rows
FROM dbo.PRHist H
JOIN dbo.PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey
LEFT JOIN dbo.CodePayBill P ON P.Code = E.EARNINGSKEY
WHERE H.EmployeeKey = @employee AND H.VOIDDATETIME IS NULL
GROUP BY ISNULL(P.Description, E.EARNINGSKEY)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
