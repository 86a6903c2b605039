IF OBJECT_ID('dbo.PR_REPRINT_UNDO', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_REPRINT_UNDO
GO
-- Checks of a payroll batch that wait for another print by mistake: they count again as they were issued.
CREATE PROCEDURE dbo.PR_REPRINT_UNDO @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @refused int
BEGIN TRANSACTION
SELECT H.PRHistoryKey, MAX(R.RegisterKey) AS RegisterKey
INTO #check
FROM dbo.PRHist H WITH (UPDLOCK)
JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.PRHistoryKey = H.PRHistoryKey AND R.Type = 'PR'
WHERE H.BatchKey = @batch AND ISNULL(H.CheckbookKey, '') = '' AND H.VOIDDATETIME IS NULL
GROUP BY H.PRHistoryKey
EXEC @refused = dbo.PR_PRINT_PENDING @batch
IF @refused = 1
BEGIN
  COMMIT TRANSACTION
  RETURN
END
IF EXISTS (SELECT * FROM #check C
  JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.RegisterKey = C.RegisterKey
  WHERE ISNULL(R.cm_void_journal_pending, R.cm_void_journal_posted) IS NOT NULL)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('These checks are already void in the ledger. Please print them again.', 16, 1)
  RETURN
END
IF EXISTS (SELECT * FROM #check C
  JOIN dbo.CHECKBOOK_NUMBER V ON V.RegisterKey = C.RegisterKey
  JOIN dbo.CHECKBOOK_NUMBER N ON N.CheckbookKey = V.CheckbookKey AND N.Kind = V.Kind AND N.CheckNumber = V.CheckNumber
    AND N.IsVoid = 0)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('Other checks have these numbers now. Please print them again.', 16, 1)
  RETURN
END
UPDATE R SET IsVoid = 0, VoidDate = NULL
FROM dbo.GL_CHECKBOOK_REGISTER R
JOIN #check C ON C.RegisterKey = R.RegisterKey
UPDATE P SET CheckRegisterKey = C.RegisterKey
FROM dbo.PRHistPaid P
JOIN #check C ON C.PRHistoryKey = P.PRHistoryKey
UPDATE H SET CheckbookKey = R.CheckbookKey, CheckNumber = R.CheckNumber, IssueDate = R.checkdate
FROM dbo.PRHist H
JOIN #check C ON C.PRHistoryKey = H.PRHistoryKey
JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.RegisterKey = C.RegisterKey
UPDATE dbo.Batch SET Status = 'C'
WHERE BatchKey = @batch AND NOT EXISTS (SELECT * FROM dbo.PRHist
  WHERE BatchKey = @batch AND VOIDDATETIME IS NULL AND ISNULL(CheckbookKey, '') = '')
UPDATE dbo.AIM_Batch SET PayrollStatus = '700' -- others of them may have been printed for the first time meanwhile
WHERE PayrollBatchKey = @batch AND PayrollStatus = '600'
  AND EXISTS (SELECT * FROM dbo.Batch WHERE BatchKey = @batch AND Status = 'C')
COMMIT TRANSACTION
GO
