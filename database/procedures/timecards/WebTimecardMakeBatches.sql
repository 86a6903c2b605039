IF OBJECT_ID('dbo.WebTimecardMakeBatches', 'P') IS NOT NULL DROP PROCEDURE dbo.WebTimecardMakeBatches
GO
-- Makes timecard batches of the web timecards that this connection has reserved.
CREATE PROCEDURE dbo.WebTimecardMakeBatches AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
DECLARE @name nvarchar(50), @isRefused int
SET @name = 'Web timecards ' + CONVERT(nvarchar(10), GETDATE(), 101)
SELECT * INTO #hours FROM dbo.TIMECARD_HOURS
BEGIN TRANSACTION
INSERT INTO #hours (LineNumber, AssignmentKey, PayBillCode, Units, WeekEnding, IsApproved)
SELECT WebTimecardKey, AssignmentKey, PayBillCode, Units, dbo.CustomersWeekEnd(WeekEnding),
  CASE Status WHEN 'A' THEN 1 ELSE 0 END
FROM dbo.WebTimecard
WHERE checkout_spid = @@SPID AND IsImported = 0
EXEC @isRefused = dbo.TIMECARD_BATCHES_BUILD @name, 'W'
IF @isRefused = 0
  UPDATE W SET IsImported = 1, ImportedKey = H.TimecardKey, checkout_spid = NULL
  FROM dbo.WebTimecard W JOIN #hours H ON H.LineNumber = W.WebTimecardKey
COMMIT TRANSACTION
GO
