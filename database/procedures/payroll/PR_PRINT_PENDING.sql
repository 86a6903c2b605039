IF OBJECT_ID('dbo.PR_PRINT_PENDING', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_PRINT_PENDING
GO
-- Refuses, and answers 1, when somebody else has sent checks of a payroll batch to a printer and not said yet which came
-- out well: they would be paper without a record.
CREATE PROCEDURE dbo.PR_PRINT_PENDING @batch int AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM dbo.PR_WORK_BUILD_CHECK_PRINT W
  JOIN dbo.PRHist H ON H.PRHistoryKey = W.PRHistoryKey AND H.VOIDDATETIME IS NULL AND ISNULL(H.CheckbookKey, '') = ''
  WHERE W.BatchKey = @batch AND W.Operation = 0 AND W.process_id <> @@SPID)
  RETURN 0
RAISERROR ('Checks were sent to a printer and not confirmed yet. If no one is printing, open this screen again.',
  16, 1)
RETURN 1
GO
