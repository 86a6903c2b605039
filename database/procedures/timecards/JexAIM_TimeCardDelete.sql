IF OBJECT_ID('dbo.JexAIM_TimeCardDelete', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_TimeCardDelete
GO
-- Deletes a timecard; the table's trigger refuses one that was paid or billed. What is left of its batch is proofed and
-- approved anew. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexAIM_TimeCardDelete @TimecardKey int AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @batch int
SELECT @batch = BatchKey FROM dbo.AIM_Timecard WHERE TimecardKey = @TimecardKey
BEGIN TRANSACTION
SELECT WebTimecardKey INTO #web FROM dbo.WebTimecard WHERE ImportedKey = @TimecardKey
SELECT PayslipLineKey INTO #payslip FROM dbo.ZozuDudidPayslip WHERE ImportedKey = @TimecardKey
DELETE dbo.AIM_Timecard WHERE TimecardKey = @TimecardKey
IF NOT EXISTS (SELECT * FROM dbo.AIM_Timecard WHERE TimecardKey = @TimecardKey)
BEGIN
  -- Nobody wants these hours: they don't wait for the next import, as those of a whole batch do.
  UPDATE dbo.WebTimecard SET Status = 'R' WHERE WebTimecardKey IN (SELECT WebTimecardKey FROM #web)
  UPDATE dbo.ZozuDudidPayslip SET Status = 'R' WHERE PayslipLineKey IN (SELECT PayslipLineKey FROM #payslip)
  EXEC dbo.TIMECARD_BATCH_EDITED @batch
END
COMMIT TRANSACTION
SELECT @TimecardKey AS TimecardKey
GO
