IF OBJECT_ID('dbo.GRID_GL_POST_BATCHES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_POST_BATCHES
GO
-- Ledger batches that wait. Ticked are the approved ones and those that came from elsewhere:
-- nobody is still writing them.
CREATE PROCEDURE dbo.GRID_GL_POST_BATCHES @sort nvarchar(100) = '2' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], B.batch_id AS [Batch ID], B.Description, B.Status + ' - ' + S.Description AS Status, B.Source,
  (SELECT ISNULL(SUM(T.dr_amount), 0) FROM dbo.GL_PENDING_JOURNAL J
   JOIN dbo.GL_PENDING_TRANSACTION T ON T.journal_id = J.journal_id WHERE J.batch_id = B.batch_id) AS [Total Amount],
  ISNULL(dbo.LedgerBatchProblem(B.batch_id), '') AS Problem
INTO #rows
FROM dbo.GL_PENDING_BATCH B
LEFT JOIN dbo.GL_BATCH_STATUS S ON S.Code = B.Status
UPDATE R SET [Select] = 1
FROM #rows R
JOIN dbo.GL_PENDING_BATCH B ON B.batch_id = R.[Batch ID]
WHERE R.Problem = '' AND (B.approved_user IS NOT NULL OR R.Source IN ('PR', 'AR', 'AP', 'CM'))
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
