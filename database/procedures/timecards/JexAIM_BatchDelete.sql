IF OBJECT_ID('dbo.JexAIM_BatchDelete', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchDelete
GO
-- Deletes a batch with its timecards. Refused once payroll or billing has taken it. For TStoredProcedure: one row with
-- the parameters.
CREATE PROCEDURE dbo.JexAIM_BatchDelete @BatchKey int AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @locked int
BEGIN TRANSACTION
SELECT @locked = COUNT(*) FROM dbo.AIM_Batch WITH (UPDLOCK) WHERE BatchKey = @BatchKey
IF EXISTS (SELECT * FROM dbo.AIM_Batch
  WHERE BatchKey = @BatchKey
    AND (PayrollStatus NOT IN ('N/A', '0', '7', '8') OR BillingStatus NOT IN ('N/A', '0', '7', '8')))
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This batch has been approved or completed and can''t be deleted.', 16, 1)
  RETURN
END
DELETE dbo.AIM_TimecardDetail WHERE TimecardKey IN (SELECT TimecardKey FROM dbo.AIM_Timecard WHERE BatchKey = @BatchKey)
DELETE dbo.AIM_Timecard WHERE BatchKey = @BatchKey
DELETE dbo.AID_BatchError WHERE BatchKey = @BatchKey
DELETE dbo.AIM_Batch WHERE BatchKey = @BatchKey
COMMIT TRANSACTION
SELECT @BatchKey AS BatchKey
GO
