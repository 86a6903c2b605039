IF OBJECT_ID('dbo.TIMECARD_BATCH_EDITED', 'P') IS NOT NULL DROP PROCEDURE dbo.TIMECARD_BATCH_EDITED
GO
-- After a change of its timecards a proofed or approved batch begins anew. The sides that payroll or billing have taken
-- stay. The caller's transaction keeps both from taking the batch until it ends.
CREATE PROCEDURE dbo.TIMECARD_BATCH_EDITED @batch int AS
SET NOCOUNT ON
UPDATE dbo.AIM_Batch
SET PayrollBatchKey = CASE WHEN PayrollStatus IN ('1', '7', '8') THEN NULL ELSE PayrollBatchKey END,
  PayrollStatus = CASE WHEN PayrollStatus IN ('1', '7', '8') THEN '0' ELSE PayrollStatus END,
  InvoiceBatchKey = CASE WHEN BillingStatus IN ('1', '7', '8') THEN NULL ELSE InvoiceBatchKey END,
  BillingStatus = CASE WHEN BillingStatus IN ('1', '7', '8') THEN '0' ELSE BillingStatus END
WHERE BatchKey = @batch
GO
