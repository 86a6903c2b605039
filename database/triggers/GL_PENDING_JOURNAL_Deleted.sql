IF OBJECT_ID('dbo.GL_PENDING_JOURNAL_Deleted', 'TR') IS NOT NULL DROP TRIGGER dbo.GL_PENDING_JOURNAL_Deleted
GO
-- What a deleted journal held waits for the next ledger batch, which finds its accounts anew.
CREATE TRIGGER dbo.GL_PENDING_JOURNAL_Deleted ON dbo.GL_PENDING_JOURNAL AFTER DELETE AS
SET NOCOUNT ON
UPDATE dbo.GL_SUBLEDGER SET journal_pending = NULL
WHERE journal_posted IS NULL AND journal_pending IN (SELECT journal_id FROM deleted)
UPDATE dbo.GL_CHECKBOOK_REGISTER
SET cm_journal_pending = NULL, cm_dr_account = NULL, cm_dr_subaccount = NULL, cm_cr_account = NULL,
  cm_cr_subaccount = NULL
WHERE cm_journal_posted IS NULL AND cm_journal_pending IN (SELECT journal_id FROM deleted)
UPDATE dbo.GL_CHECKBOOK_REGISTER SET cm_void_journal_pending = NULL
WHERE cm_void_journal_posted IS NULL AND cm_void_journal_pending IN (SELECT journal_id FROM deleted)
UPDATE dbo.GL_CHECKBOOK_REGISTER_DETAIL
SET cm_journal_pending = NULL, cm_dr_account = NULL, cm_dr_subaccount = NULL, cm_cr_account = NULL,
  cm_cr_subaccount = NULL
WHERE cm_journal_pending IN (SELECT journal_id FROM deleted)
UPDATE dbo.GL_CHECKBOOK_REGISTER_DETAIL SET cm_void_journal_pending = NULL
WHERE cm_void_journal_pending IN (SELECT journal_id FROM deleted)
GO
