IF OBJECT_ID('dbo.DAY_FIGURES', 'P') IS NOT NULL DROP PROCEDURE dbo.DAY_FIGURES
GO
-- Called at every login, and each hour while somebody works. The first call of a day counts what customers owe, for
-- debts grow older, and the figures of the performance snapshot, and tells of credentials that end; that of a year also
-- counts what customers have bought in it.
CREATE PROCEDURE dbo.DAY_FIGURES AS
SET NOCOUNT ON
DECLARE @today nvarchar(10), @counted nvarchar(50)
SET @today = CONVERT(nvarchar(10), GETDATE(), 101)
SELECT @counted = ValueString FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\Brevane\ARSummaryDate'
UPDATE dbo.JexSysConfig SET ValueString = @today
WHERE ConfigKey = 'Korvel\Brevane\ARSummaryDate' AND ISNULL(ValueString, '') <> @today
IF @@ROWCOUNT = 1 -- others may call at the same moment
BEGIN
  IF @counted > '' EXEC dbo.AR_SUMMARY_AGE ELSE EXEC dbo.AR_SUMMARY_REFRESH
  IF @counted > '' AND RIGHT(@counted, 4) <> RIGHT(@today, 4) EXEC dbo.AR_SUMMARY_NEW_YEAR
  EXEC dbo.PERFORMANCE_SNAPSHOT_ALL
  EXEC dbo.CREDENTIAL_ALERTS
END
GO
