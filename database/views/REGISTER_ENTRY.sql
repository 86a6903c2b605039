IF OBJECT_ID('dbo.REGISTER_ENTRY', 'V') IS NOT NULL DROP VIEW dbo.REGISTER_ENTRY
GO
-- The columns of #register_entry for GL_REGISTER_ADD. entry_id is a number of the caller's own; RegisterKey is the
-- answer.
CREATE VIEW dbo.REGISTER_ENTRY AS
SELECT BatchKey AS entry_id, CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Memo, Amount, PRHistoryKey,
  AP_DOCUMENT_ID, BatchKey, TAX_GROUP, branch_id, BatchKey AS RegisterKey
FROM dbo.GL_CHECKBOOK_REGISTER
WHERE RegisterKey IS NULL
GO
