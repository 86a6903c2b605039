IF OBJECT_ID('dbo.fmt_corporation') IS NOT NULL DROP FUNCTION dbo.fmt_corporation
GO
-- A corporation as screens show it: with the digits that the shape of account numbers gives it.
CREATE FUNCTION dbo.fmt_corporation (@corporation int) RETURNS nvarchar(10) AS
BEGIN
  DECLARE @length int
  SELECT TOP 1 @length = corporation_length FROM dbo.GL_CONFIGURATION ORDER BY configuration_id DESC
  IF @corporation IS NULL RETURN ''
  IF LEN(@corporation) >= ISNULL(@length, 1) RETURN CONVERT(nvarchar(10), @corporation)
  RETURN RIGHT('0000000000' + CONVERT(nvarchar(10), @corporation), @length)
END
GO
