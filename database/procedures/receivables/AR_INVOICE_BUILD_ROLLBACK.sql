IF OBJECT_ID('dbo.AR_INVOICE_BUILD_ROLLBACK', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_BUILD_ROLLBACK
GO
-- After an approval that failed: the invoices of the batch go, and their timecards can be billed again.
CREATE PROCEDURE dbo.AR_INVOICE_BUILD_ROLLBACK @batch int AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM dbo.Batch WHERE BatchKey = @batch AND Type = 'INVOICE-BUILD' AND Status = 'O')
  EXEC dbo.AR_INVOICE_REJECT @batch
GO
