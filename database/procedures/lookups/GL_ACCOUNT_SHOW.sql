IF OBJECT_ID('dbo.GL_ACCOUNT_SHOW', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_ACCOUNT_SHOW
GO
-- One ledger account as its list shows it.
CREATE PROCEDURE dbo.GL_ACCOUNT_SHOW @Account nvarchar(20) AS
SET NOCOUNT ON
SELECT dbo.fmt_account(Account, 1) AS AccountText FROM dbo.GL_ACCOUNT WHERE Account = CONVERT(int, @Account)
GO
