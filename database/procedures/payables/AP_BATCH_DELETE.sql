IF OBJECT_ID('dbo.AP_BATCH_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_BATCH_DELETE
GO
-- Deletes a batch of payables of which nothing was booked, with all that waits in it.
CREATE PROCEDURE dbo.AP_BATCH_DELETE @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
BEGIN TRANSACTION
IF NOT EXISTS (SELECT * FROM dbo.Batch WITH (UPDLOCK)
  WHERE BatchKey = @batch AND Status IN ('O', 'A') AND Type LIKE 'AP-%')
  OR EXISTS (SELECT * FROM dbo.AP_DOCUMENT WHERE BATCH_ID = @batch)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This batch has since been posted or deleted.', 16, 1)
  RETURN
END
DELETE dbo.AP_PENDING_APPLY WHERE batch_id = @batch
DELETE dbo.AP_PENDING_CHECK_NUMBERS
WHERE document_id IN (SELECT document_id FROM dbo.AP_PENDING_DOCUMENT WHERE batch_id = @batch)
DELETE dbo.AP_PENDING_DOCUMENT_DETAIL
WHERE document_id IN (SELECT document_id FROM dbo.AP_PENDING_DOCUMENT WHERE batch_id = @batch)
DELETE dbo.AP_PENDING_DOCUMENT WHERE batch_id = @batch
DELETE dbo.Batch WHERE BatchKey = @batch
COMMIT TRANSACTION
GO
