IF OBJECT_ID('dbo.GRID_POSITIVE_PAY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_POSITIVE_PAY
GO
-- Batches of a checkbook with checks that the bank should know of; with @previous also those that were reported.
CREATE PROCEDURE dbo.GRID_POSITIVE_PAY @sort nvarchar(100) = '3 DESC', @checkbook nvarchar(20) = NULL,
  @previous int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], MAX(B.Comment) AS Comment, C.BatchKey AS [Batch ID], MIN(C.checkdate) AS Date, COUNT(*) AS Checks,
  SUM(C.Amount) AS Amount
INTO #rows
FROM dbo.POSITIVE_PAY_CHECK C
LEFT JOIN dbo.Batch B ON B.BatchKey = C.BatchKey
WHERE C.CheckbookKey = @checkbook
GROUP BY C.BatchKey
HAVING @previous = 1 OR MAX(C.IsNew) = 1
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
