IF OBJECT_ID('dbo.GRID_SHOW_STE_TAXES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_SHOW_STE_TAXES
GO
-- Taxes that apply to an assignment.
CREATE PROCEDURE dbo.GRID_SHOW_STE_TAXES @sort nvarchar(100) = '1', @assignment char(8) = NULL, @inactive int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT S.StateCode AS State,
  ISNULL(D.Description50, CASE S.DeductionKey WHEN '???' THEN 'State income tax' ELSE S.DeductionKey END) AS Tax,
  F.Description AS [Filing Status], CONVERT(int, S.InActive) AS Inactive
INTO #rows
FROM dbo.OrderAssignment A JOIN dbo.EmployeePRState S ON S.EMPLOYEE_ID = A.Employee_ID
LEFT JOIN dbo.PR_DEDUCTION D ON D.DeductionKey = S.DeductionKey
LEFT JOIN dbo.CodePRFilingStatus F ON F.TaxCode = S.StateCode AND F.FilingStatus = S.FilingStatus
WHERE A.Assignment_ID = @assignment AND (S.InActive = 0 OR @inactive = 1)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
