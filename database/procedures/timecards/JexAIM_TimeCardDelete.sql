IF OBJECT_ID('dbo.JexAIM_TimeCardDelete', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_TimeCardDelete
GO
-- Deletes a timecard. Refused once payroll or billing has taken its batch. For TStoredProcedure: one row with the
-- parameters.
CREATE PROCEDURE dbo.JexAIM_TimeCardDelete @TimecardKey int AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM dbo.AIM_Timecard T JOIN dbo.AIM_Batch B ON B.BatchKey = T.BatchKey WHERE T.TimecardKey = @TimecardKey AND (T.IsInvoicePosted = 1 OR B.PayrollStatus = '700' OR B.BillingStatus = '700'))
BEGIN
  RAISERROR ('This timecard was paid or billed and cannot be deleted.', 16, 1)
  RETURN
END
DELETE dbo.AID_BatchError WHERE TimecardKey = @TimecardKey
DELETE dbo.AIM_TimecardDetail WHERE TimecardKey = @TimecardKey
DELETE dbo.AIM_Timecard WHERE TimecardKey = @TimecardKey
SELECT @TimecardKey AS TimecardKey
GO
