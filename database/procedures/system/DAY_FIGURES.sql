IF OBJECT_ID('dbo.DAY_FIGURES', 'P') IS NOT NULL DROP PROCEDURE dbo.DAY_FIGURES
GO
-- Called at every login, and each hour while somebody works. The first call of a day counts what customers owe, for
-- debts grow older, and the figures of the performance snapshot, sees which orders are filled now, tells of credentials
-- that end, and puts aside what nobody owes from pay any more; that of a year also counts what customers have bought in
-- it. The day is noted last: what was interrupted begins anew with the next call.
CREATE PROCEDURE dbo.DAY_FIGURES AS
SET NOCOUNT ON
DECLARE @today nvarchar(10), @counted nvarchar(50), @since datetime, @free int
SET @today = CONVERT(nvarchar(10), dbo.AgencyDay(), 101)
IF EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\Brevane\ARSummaryDate' AND ValueString = @today)
  RETURN
EXEC @free = sp_getapplock 'Day figures', 'Exclusive', 'Session', 0
IF @free < 0 RETURN -- somebody else has called at the same moment
BEGIN TRY
  SELECT @counted = ISNULL(ValueString, ''), @since = TRY_CONVERT(datetime, NULLIF(ValueString, ''), 101)
  FROM dbo.JexSysConfig
  WHERE ConfigKey = 'Korvel\Brevane\ARSummaryDate'
  IF @counted <> @today -- or just before
  BEGIN
    IF @counted > '' EXEC dbo.AR_SUMMARY_AGE ELSE EXEC dbo.AR_SUMMARY_REFRESH
    IF @counted > '' AND RIGHT(@counted, 4) <> RIGHT(@today, 4) EXEC dbo.AR_SUMMARY_NEW_YEAR
    EXEC dbo.PERFORMANCE_SNAPSHOT_ALL
    EXEC dbo.ORDER_SHIFTS_OVER
    EXEC dbo.CREDENTIAL_ALERTS @since
    EXEC dbo.PR_CLAIMS_CLOSE
    UPDATE dbo.JexSysConfig SET ValueString = @today WHERE ConfigKey = 'Korvel\Brevane\ARSummaryDate'
  END
END TRY
BEGIN CATCH
  IF @@TRANCOUNT > 0 ROLLBACK TRANSACTION
  EXEC sp_releaseapplock 'Day figures', 'Session';
  THROW
END CATCH
EXEC sp_releaseapplock 'Day figures', 'Session'
GO
