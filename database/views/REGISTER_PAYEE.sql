IF OBJECT_ID('dbo.REGISTER_PAYEE', 'V') IS NOT NULL DROP VIEW dbo.REGISTER_PAYEE
GO
-- Entries of checkbooks with their payees, but no paychecks: these have none for who may not see pay.
CREATE VIEW dbo.REGISTER_PAYEE AS
SELECT RegisterKey, CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Memo, Amount, IsVoid, branch_id, BatchKey,
  ReconcileStatus
FROM dbo.GL_CHECKBOOK_REGISTER
WHERE ISNULL(PRHistoryKey, 0) = 0
GO
