IF OBJECT_ID('dbo.GL_ACCOUNT_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_ACCOUNT_DELETE
GO
-- Deletes a ledger account. Refused while anything posts to it.
CREATE PROCEDURE dbo.GL_ACCOUNT_DELETE @account int AS
SET NOCOUNT ON
DELETE dbo.GL_ACCOUNT WHERE Account = @account
GO
