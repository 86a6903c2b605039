IF OBJECT_ID('dbo.fmt_account') IS NOT NULL DROP FUNCTION dbo.fmt_account
GO
-- A ledger account as screens show it, with the digits that the shape of account numbers gives it. Style 0 is the
-- number alone, 1 the number with the description, as lists of accounts have it.
CREATE FUNCTION dbo.fmt_account (@account int, @style int) RETURNS nvarchar(70) AS
BEGIN
  DECLARE @length int, @text nvarchar(70)
  IF @account IS NULL RETURN ''
  SELECT TOP 1 @length = account_length FROM dbo.GL_CONFIGURATION ORDER BY configuration_id DESC
  SET @text = CONVERT(nvarchar(10), @account)
  IF LEN(@text) < @length SET @text = RIGHT('0000000000' + @text, @length)
  IF @style = 1
    SET @text = @text + ISNULL((SELECT ' - ' + RTRIM(Description) FROM dbo.GL_ACCOUNT WHERE Account = @account), '')
  RETURN @text
END
GO
