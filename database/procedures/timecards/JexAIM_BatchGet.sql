IF OBJECT_ID('dbo.JexAIM_BatchGet', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchGet
GO
-- The heading of a timecard batch. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexAIM_BatchGet @BatchKey int, @BatchType char(1) = NULL OUTPUT,
  @BillingStatus nvarchar(3) = NULL OUTPUT, @PayrollStatus nvarchar(3) = NULL OUTPUT,
  @InvoiceDate datetime = NULL OUTPUT,
  @Comment nvarchar(50) = NULL OUTPUT, @ProfitCenterKey nvarchar(8) = NULL OUTPUT,
  @Frequency nvarchar(10) = NULL OUTPUT AS
SET NOCOUNT ON
SELECT @BatchType = BatchType, @BillingStatus = BillingStatus, @PayrollStatus = PayrollStatus,
  @InvoiceDate = InvoiceDate, @Comment = Comment, @ProfitCenterKey = ProfitCenterKey, @Frequency = Frequency
FROM dbo.AIM_Batch
WHERE BatchKey = @BatchKey
SELECT @BatchKey AS BatchKey, @BatchType AS BatchType, @BillingStatus AS BillingStatus, @PayrollStatus AS PayrollStatus,
  @InvoiceDate AS InvoiceDate, @Comment AS Comment, @ProfitCenterKey AS ProfitCenterKey, @Frequency AS Frequency
GO
