IF OBJECT_ID('dbo.GRID_PAYCHECK_REPRINT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYCHECK_REPRINT
GO
-- Payroll batches whose checks are out: to print them again or to void them.
CREATE PROCEDURE dbo.GRID_PAYCHECK_REPRINT @sort nvarchar(100) = '4 DESC' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], MIN(H.CheckDate) AS [Check Date], RTRIM(H.PRTaxGroupKey) AS [Tax Group], H.BatchKey AS [Batch ID],
  B.Comment, COUNT(*) AS Checks, SUM(H.CheckAmount) AS Amount INTO #rows
FROM dbo.PRHist H
LEFT JOIN dbo.Batch B ON B.BatchKey = H.BatchKey
WHERE H.CheckbookKey > '' AND H.VOIDDATETIME IS NULL
GROUP BY H.PRTaxGroupKey, H.BatchKey, B.Comment
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
