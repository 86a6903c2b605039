IF OBJECT_ID('dbo.GL_ACCOUNT_LIST', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_ACCOUNT_LIST
GO
-- Ledger accounts for drop-downs: "number - description".
CREATE PROCEDURE dbo.GL_ACCOUNT_LIST AS
SET NOCOUNT ON
SELECT dbo.fmt_account(Account, 1) AS AccountText FROM dbo.GL_ACCOUNT WHERE Account > 0 AND Active = 1 ORDER BY Account
GO
