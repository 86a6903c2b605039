IF OBJECT_ID('dbo.JexAIM_BatchMaintain', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_BatchMaintain
GO
-- Saves the heading of a timecard batch; 0 makes a new one, whose payroll and billing begin with editing, and which
-- nobody makes in a colleague's name. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexAIM_BatchMaintain @BatchKey int OUTPUT, @InvoiceDate datetime, @Comment nvarchar(50),
  @BatchType char(1), @PayrollStatus nvarchar(3), @BillingStatus nvarchar(3),
  @LastWeekEnding datetime, @CreateUser nvarchar(36), @ProfitCenterKey nvarchar(8), @Frequency nvarchar(10) = 'W',
  @TransactionCount int = 0, @CertifiedBatch nvarchar(1) = '0' AS
SET NOCOUNT ON
IF ISNULL(@BatchKey, 0) <= 0
BEGIN
  INSERT INTO dbo.AIM_Batch (BatchType, PayrollStatus, BillingStatus, Comment, ProfitCenterKey, Frequency, InvoiceDate,
    LastWeekEnding, TransactionCount, CertifiedBatch, CreateUser)
  VALUES (@BatchType,
    CASE WHEN @BatchType = 'C' THEN 'N/A' ELSE '0' END,
    '0', @Comment, @ProfitCenterKey, @Frequency, @InvoiceDate, @LastWeekEnding, ISNULL(@TransactionCount, 0),
    CASE WHEN @CertifiedBatch = '1' THEN 1 ELSE 0 END,
    CASE dbo.IsAdministrator() WHEN 1 THEN @CreateUser ELSE dbo.CurrentUserKey() END)
  SET @BatchKey = SCOPE_IDENTITY()
END
ELSE
  UPDATE dbo.AIM_Batch
  SET InvoiceDate = @InvoiceDate, Comment = @Comment, Frequency = @Frequency,
    ProfitCenterKey = CASE
        WHEN EXISTS (SELECT * FROM dbo.AIM_Timecard WHERE BatchKey = @BatchKey) THEN ProfitCenterKey -- they belong to it
        ELSE @ProfitCenterKey
      END,
    LastWeekEnding = ISNULL(@LastWeekEnding, LastWeekEnding),
    CertifiedBatch = CASE WHEN @CertifiedBatch = '1' THEN 1 ELSE 0 END
  WHERE BatchKey = @BatchKey
SELECT @BatchKey AS BatchKey, @InvoiceDate AS InvoiceDate, @Comment AS Comment, @BatchType AS BatchType,
  @PayrollStatus AS PayrollStatus, @BillingStatus AS BillingStatus, @LastWeekEnding AS LastWeekEnding,
  @CreateUser AS CreateUser, @ProfitCenterKey AS ProfitCenterKey, @Frequency AS Frequency,
  @TransactionCount AS TransactionCount, @CertifiedBatch AS CertifiedBatch
GO
