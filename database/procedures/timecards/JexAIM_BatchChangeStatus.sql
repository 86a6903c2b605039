IF OBJECT_ID('dbo.JexAIM_BatchChangeStatus', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchChangeStatus
GO
-- Gives the payroll (PR) or billing (RM) side of a batch, or both, another state: back to editing, or approved when it
-- was proofed. What payroll or billing have taken is theirs. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexAIM_BatchChangeStatus @BatchKey int, @NewStatus nvarchar(3), @Module nvarchar(2) = NULL AS
SET NOCOUNT ON
DECLARE @pay bit, @bill bit
IF @NewStatus = '1' AND IS_MEMBER('KORVEL_NOAPPROVAL') = 1
BEGIN
  RAISERROR ('You don''t have permission to approve this batch.', 16, 1)
  RETURN
END
SELECT @pay = CASE WHEN ISNULL(@Module, 'PR') = 'PR' AND PayrollStatus NOT IN (@NewStatus, 'N/A') THEN 1 ELSE 0 END,
  @bill = CASE WHEN ISNULL(@Module, 'RM') = 'RM' AND BillingStatus NOT IN (@NewStatus, 'N/A') THEN 1 ELSE 0 END
FROM dbo.AIM_Batch
WHERE BatchKey = @BatchKey
IF @pay = 1 OR @bill = 1
BEGIN
  UPDATE dbo.AIM_Batch
  SET PayrollStatus = CASE @pay WHEN 1 THEN @NewStatus ELSE PayrollStatus END,
    PayrollBatchKey = CASE @pay WHEN 1 THEN NULL ELSE PayrollBatchKey END,
    BillingStatus = CASE @bill WHEN 1 THEN @NewStatus ELSE BillingStatus END,
    InvoiceBatchKey = CASE @bill WHEN 1 THEN NULL ELSE InvoiceBatchKey END
  WHERE BatchKey = @BatchKey
    AND (@pay = 0 OR @NewStatus = '0' AND PayrollStatus IN ('1', '7', '8') OR @NewStatus = '1' AND PayrollStatus = '7')
    AND (@bill = 0 OR @NewStatus = '0' AND BillingStatus IN ('1', '7', '8') OR @NewStatus = '1' AND BillingStatus = '7')
  IF @@ROWCOUNT = 0
  BEGIN
    RAISERROR ('The status of this batch has since changed. Please refresh the list and try again.', 16, 1)
    RETURN
  END
END
SELECT @BatchKey AS BatchKey, @NewStatus AS NewStatus, @Module AS Module
GO
