IF OBJECT_ID('dbo.JexAIM_BatchChangeStatus', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchChangeStatus
GO
-- Gives the payroll (PR) or billing (RM) side of a batch, or both, another state. For TStoredProcedure: one row with the
-- parameters.
CREATE PROCEDURE dbo.JexAIM_BatchChangeStatus @BatchKey int, @NewStatus varchar(3), @Module varchar(2) = NULL AS
SET NOCOUNT ON
UPDATE dbo.AIM_Batch SET PayrollStatus = CASE WHEN ISNULL(@Module, 'PR') = 'PR' AND PayrollStatus <> 'N/A' THEN @NewStatus ELSE PayrollStatus END,
  BillingStatus = CASE WHEN ISNULL(@Module, 'RM') = 'RM' AND BillingStatus <> 'N/A' THEN @NewStatus ELSE BillingStatus END
WHERE BatchKey = @BatchKey
SELECT @BatchKey AS BatchKey, @NewStatus AS NewStatus, @Module AS Module
GO
