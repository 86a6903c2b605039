IF OBJECT_ID('dbo.JexAIM_BatchGet', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchGet
GO
-- The heading of a timecard batch. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexAIM_BatchGet @BatchKey int, @BatchType char(1) = NULL OUTPUT, @BillingStatus varchar(3) = NULL OUTPUT, @PayrollStatus varchar(3) = NULL OUTPUT, @InvoiceDate datetime = NULL OUTPUT,
  @Comment varchar(50) = NULL OUTPUT, @ProfitCenterKey varchar(8) = NULL OUTPUT, @Frequency varchar(10) = NULL OUTPUT AS
SET NOCOUNT ON
SELECT @BatchType = BatchType, @BillingStatus = BillingStatus, @PayrollStatus = PayrollStatus, @InvoiceDate = InvoiceDate, @Comment = Comment, @ProfitCenterKey = ProfitCenterKey, @Frequency = Frequency
FROM dbo.AIM_Batch WHERE BatchKey = @BatchKey
SELECT @BatchKey AS BatchKey, @BatchType AS BatchType, @BillingStatus AS BillingStatus, @PayrollStatus AS PayrollStatus, @InvoiceDate AS InvoiceDate, @Comment AS Comment,
       @ProfitCenterKey AS ProfitCenterKey, @Frequency AS Frequency
GO
