IF OBJECT_ID('dbo.fmt_account') IS NOT NULL DROP FUNCTION dbo.fmt_account
GO
-- A ledger account as screens show it: with the digits that the shape of account numbers gives it.
CREATE FUNCTION dbo.fmt_account (@account int) RETURNS varchar(10) AS
BEGIN
  DECLARE @length int
  SELECT TOP 1 @length = account_length FROM dbo.GL_CONFIGURATION ORDER BY configuration_id DESC
  IF @account IS NULL RETURN ''
  IF LEN(@account) >= ISNULL(@length, 1) RETURN CONVERT(varchar(10), @account)
  RETURN RIGHT('0000000000' + CONVERT(varchar(10), @account), @length)
END
GO
