IF OBJECT_ID('dbo.GRID_GL_BATCH_PREPARE_CM', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_GL_BATCH_PREPARE_CM
GO
-- The entries of the checkbooks that wait for a ledger batch; a void one that waits to be taken back stands with its
-- sign changed. Who may not see pay sees no names beside it.
CREATE PROCEDURE dbo.GRID_GL_BATCH_PREPARE_CM @sort nvarchar(100) = '1', @group nvarchar(15) = NULL AS
SET NOCOUNT ON
SELECT R.checkdate AS Date, R.CheckbookKey AS Checkbook, R.Type,
  RIGHT(SPACE(15) + dbo.ShortCheckNumber(R.CheckNumber), 15) AS Number,
  N.Payee, R.branch_id AS Branch, R.Amount, 'Entry' AS Kind
INTO #rows
FROM dbo.GL_CHECKBOOK_REGISTER R
CROSS APPLY dbo.PayeeSeen(R.PRHistoryKey, R.branch_id, R.PAYEE) N
WHERE R.cm_journal_pending IS NULL
  AND R.cm_journal_posted IS NULL
  AND dbo.IsInBooksOf(R.RegisterKey, @group) = 1
INSERT INTO #rows
SELECT R.VoidDate, R.CheckbookKey, R.Type, RIGHT(SPACE(15) + dbo.ShortCheckNumber(R.CheckNumber), 15),
  N.Payee, R.branch_id, -R.Amount, 'Void'
FROM dbo.GL_CHECKBOOK_REGISTER R
CROSS APPLY dbo.PayeeSeen(R.PRHistoryKey, R.branch_id, R.PAYEE) N
WHERE R.IsVoid = 1
  AND R.cm_void_journal_pending IS NULL
  AND R.cm_void_journal_posted IS NULL
  AND dbo.IsInBooksOf(R.RegisterKey, @group) = 1
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
