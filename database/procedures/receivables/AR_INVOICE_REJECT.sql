IF OBJECT_ID('dbo.AR_INVOICE_REJECT', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_REJECT
GO
-- Takes back invoices that were built and not approved; their timecards can be billed again.
CREATE PROCEDURE dbo.AR_INVOICE_REJECT @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
BEGIN TRANSACTION
UPDATE dbo.Batch SET Status = 'C', Comment = LEFT('Rejected: ' + ISNULL(Comment, ''), 256)
WHERE BatchKey = @batch AND Type = 'INVOICE-BUILD' AND Status = 'O'
IF @@ROWCOUNT = 0
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('These invoices have since been approved or rejected.', 16, 1)
  RETURN
END
DELETE dbo.AR_INVOICE_DETAIL WHERE DocumentKey IN (SELECT DocumentKey FROM dbo.AR_INVOICE WHERE BATCHKEY = @batch)
DELETE dbo.AR_INVOICE WHERE BATCHKEY = @batch
UPDATE dbo.AIM_Batch SET BillingStatus = '1', InvoiceBatchKey = NULL
WHERE InvoiceBatchKey = @batch AND BillingStatus = '600'
COMMIT TRANSACTION
GO
