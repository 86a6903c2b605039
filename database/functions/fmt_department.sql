IF OBJECT_ID('dbo.fmt_department') IS NOT NULL DROP FUNCTION dbo.fmt_department
GO
-- A department as screens show it: with the digits that the shape of account numbers gives it.
CREATE FUNCTION dbo.fmt_department (@department int) RETURNS nvarchar(10) AS
BEGIN
  DECLARE @length int
  SELECT TOP 1 @length = department_length FROM dbo.GL_CONFIGURATION ORDER BY configuration_id DESC
  IF @department IS NULL RETURN ''
  IF LEN(@department) >= ISNULL(@length, 1) RETURN CONVERT(nvarchar(10), @department)
  RETURN RIGHT('0000000000' + CONVERT(nvarchar(10), @department), @length)
END
GO
