IF OBJECT_ID('dbo.GL_ACCOUNT_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_ACCOUNT_DELETE
GO
-- Deletes a ledger account. Refused while anything posts to it.
CREATE PROCEDURE dbo.GL_ACCOUNT_DELETE @account int AS
SET NOCOUNT ON
IF EXISTS (SELECT * FROM dbo.GL_TRANSACTION WHERE Account = @account)
  OR EXISTS (SELECT * FROM dbo.GL_PENDING_TRANSACTION WHERE Account = @account)
   OR EXISTS (SELECT * FROM dbo.GL_POSTING_DEFAULT WHERE Account = @account)
   OR EXISTS (SELECT * FROM dbo.GL_POSTING_EXCEPTION WHERE @account IN (old_account, new_account))
   OR EXISTS (SELECT * FROM dbo.GL_CHECKBOOK WHERE @account IN (account, undeposited_account))
   OR EXISTS (SELECT * FROM dbo.GL_CHECKBOOK_CATEGORY WHERE Account = @account)
BEGIN
  RAISERROR ('This account is in use and cannot be deleted. Make it inactive instead.', 16, 1)
  RETURN
END
DELETE dbo.GL_ACCOUNT WHERE Account = @account
GO
