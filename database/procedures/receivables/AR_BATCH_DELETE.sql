IF OBJECT_ID('dbo.AR_BATCH_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_BATCH_DELETE
GO
-- Deletes an open batch of receivables with all that waits in it.
CREATE PROCEDURE dbo.AR_BATCH_DELETE @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
BEGIN TRANSACTION
IF NOT EXISTS (SELECT * FROM dbo.Batch WITH (UPDLOCK) WHERE BatchKey = @batch AND Status = 'O' AND Type LIKE 'AR-%')
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This batch has since been approved or deleted.', 16, 1)
  RETURN
END
DELETE dbo.AR_PENDING_PAYMENT_APPLY
WHERE document_id IN (SELECT document_id FROM dbo.AR_PENDING_PAYMENT WHERE batch_id = @batch)
DELETE dbo.AR_PENDING_PAYMENT WHERE batch_id = @batch
DELETE dbo.IMPORT_LOCKBOX WHERE batch_id = @batch
DELETE dbo.AR_PENDING_APPLY_DETAIL WHERE apply_id IN (SELECT apply_id FROM dbo.AR_PENDING_APPLY WHERE batch_id = @batch)
DELETE dbo.AR_PENDING_APPLY WHERE batch_id = @batch
DELETE dbo.AR_PENDING_CREDIT_MEMO_DETAIL
WHERE document_id IN (SELECT document_id FROM dbo.AR_PENDING_CREDIT_MEMO WHERE batch_id = @batch)
DELETE dbo.AR_PENDING_CREDIT_MEMO WHERE batch_id = @batch
DELETE dbo.AR_PENDING_DEBIT_MEMO_DETAIL
WHERE document_id IN (SELECT document_id FROM dbo.AR_PENDING_DEBIT_MEMO WHERE batch_id = @batch)
DELETE dbo.AR_PENDING_DEBIT_MEMO WHERE batch_id = @batch
DELETE dbo.Batch WHERE BatchKey = @batch
COMMIT TRANSACTION
GO
