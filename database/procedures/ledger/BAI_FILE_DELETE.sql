IF OBJECT_ID('dbo.BAI_FILE_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.BAI_FILE_DELETE
GO
-- Takes back a bank statement that was read in, with the entries that it made.
CREATE PROCEDURE dbo.BAI_FILE_DELETE @file int AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @final int
BEGIN TRANSACTION
SELECT gl_checkbook_register_registerkey AS RegisterKey INTO #made
FROM dbo.BAI_IMPORT_FILE_REGISTER
WHERE bai_import_file_file_id = @file
SELECT @final = COUNT(
  CASE
    WHEN R.ReconcileStatus = 'R'
      OR COALESCE(R.cm_journal_pending, R.cm_journal_posted, R.cm_void_journal_pending, R.cm_void_journal_posted) > 0
      THEN 1
  END)
FROM #made M
JOIN dbo.GL_CHECKBOOK_REGISTER R WITH (UPDLOCK) ON R.RegisterKey = M.RegisterKey
IF @final > 0
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('Some entries on this bank statement are already in the ledger or reconciled.', 16, 1)
  RETURN
END
DELETE dbo.GL_CHECKBOOK_REGISTER_DETAIL WHERE checkbook_register_id IN (SELECT RegisterKey FROM #made)
DELETE dbo.GL_CHECKBOOK_REGISTER WHERE RegisterKey IN (SELECT RegisterKey FROM #made)
DELETE dbo.BAI_IMPORT_FILE_REGISTER WHERE bai_import_file_file_id = @file
DELETE dbo.BAI_IMPORT_FILE WHERE file_id = @file
COMMIT TRANSACTION
GO
