IF OBJECT_ID('dbo.BAI_FILE_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.BAI_FILE_DELETE
GO
-- Takes back a bank statement that was read in, with the entries that it made.
CREATE PROCEDURE dbo.BAI_FILE_DELETE @file int AS
SET NOCOUNT, XACT_ABORT ON
SELECT gl_checkbook_register_registerkey AS RegisterKey INTO #made
FROM dbo.BAI_IMPORT_FILE_REGISTER
WHERE bai_import_file_file_id = @file
IF EXISTS (SELECT * FROM dbo.GL_CHECKBOOK_REGISTER R
  JOIN #made M ON M.RegisterKey = R.RegisterKey
  WHERE R.ReconcileStatus = 'R'
    OR COALESCE(R.cm_journal_pending, R.cm_journal_posted, R.cm_void_journal_pending, R.cm_void_journal_posted) > 0)
BEGIN
  RAISERROR ('Some entries on this bank statement are already in the ledger or reconciled.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
DELETE dbo.GL_CHECKBOOK_REGISTER_DETAIL WHERE checkbook_register_id IN (SELECT RegisterKey FROM #made)
DELETE dbo.GL_CHECKBOOK_REGISTER WHERE RegisterKey IN (SELECT RegisterKey FROM #made)
DELETE dbo.BAI_IMPORT_FILE_REGISTER WHERE bai_import_file_file_id = @file
DELETE dbo.BAI_IMPORT_FILE WHERE file_id = @file
COMMIT TRANSACTION
GO
