IF OBJECT_ID('dbo.GRID_GL_PENDING_JOURNAL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_PENDING_JOURNAL
GO
-- Journal entries of a ledger batch.
CREATE PROCEDURE dbo.GRID_GL_PENDING_JOURNAL @sort nvarchar(100) = '1', @batch int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT J.journal_id AS [Journal ID], J.Description, J.transaction_date AS [Transaction Date],
  J.reversing_date AS [Reversing Date], J.Type, T.Lines AS [Transaction Count], ISNULL(T.Debit, 0) AS [Total Amount]
INTO #rows
FROM dbo.GL_PENDING_JOURNAL J
CROSS APPLY (SELECT COUNT(*) AS Lines, SUM(dr_amount) AS Debit FROM dbo.GL_PENDING_TRANSACTION X
  WHERE X.journal_id = J.journal_id) T
WHERE J.batch_id = @batch
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
