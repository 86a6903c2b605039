IF OBJECT_ID('dbo.GRID_POSITIVE_PAY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_POSITIVE_PAY
GO
-- Batches of a checkbook with checks that the bank should know of; with @previous also those that were reported. They
-- count as GL_POSITIVE_PAY sends them.
CREATE PROCEDURE dbo.GRID_POSITIVE_PAY @sort nvarchar(100) = '3 DESC', @checkbook nvarchar(20) = NULL,
  @previous int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], MAX(B.Comment) AS Comment, C.BatchKey AS [Batch ID], MIN(C.checkdate) AS Date, COUNT(*) AS Checks,
  SUM(C.Amount) AS Amount
INTO #rows
FROM (SELECT BatchKey, checkdate, Amount, IsNew, MAX(IsNew) OVER (PARTITION BY BatchKey) AS HasNew
  FROM dbo.POSITIVE_PAY_CHECK
  WHERE CheckbookKey = @checkbook
    AND (@previous = 1 OR BatchKey IS NULL OR BatchKey IN ( -- whatever may be new; the view tells
      SELECT R.BatchKey
      FROM dbo.GL_CHECKBOOK_REGISTER R
      WHERE R.CheckbookKey = @checkbook
        AND (R.positive_pay_date IS NULL OR R.IsVoid = 1 OR R.positive_pay_void = 1)))) C
LEFT JOIN dbo.Batch B ON B.BatchKey = C.BatchKey
WHERE C.IsNew = C.HasNew AND (@previous = 1 OR C.IsNew = 1)
GROUP BY C.BatchKey
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
