IF OBJECT_ID('dbo.GL_PENDING_BATCH_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_PENDING_BATCH_DELETE
GO
-- Deletes a ledger batch that is not posted. What it held waits for another batch.
CREATE PROCEDURE dbo.GL_PENDING_BATCH_DELETE @batch int AS
SET NOCOUNT ON SET ARITHABORT ON
BEGIN TRANSACTION
UPDATE dbo.GL_PENDING_TARNEL SET batch_id = NULL, gl_journal_pending = NULL WHERE batch_id = @batch
UPDATE dbo.GL_PENDING_TARNEL_TRANSFER SET batch_id = NULL, gl_journal_pending = NULL WHERE batch_id = @batch
DELETE dbo.GL_PENDING_TRANSACTION
WHERE journal_id IN (SELECT journal_id FROM dbo.GL_PENDING_JOURNAL WHERE batch_id = @batch)
DELETE dbo.GL_PENDING_JOURNAL WHERE batch_id = @batch
DELETE dbo.GL_PENDING_BATCH WHERE batch_id = @batch
COMMIT TRANSACTION
GO
