IF OBJECT_ID('dbo.fmt_date', 'FN') IS NOT NULL DROP FUNCTION dbo.fmt_date
GO
-- A day within a text, as screens write it: 5/12/2026. NULL for none.
CREATE FUNCTION dbo.fmt_date (@date datetime) RETURNS nvarchar(10) AS
BEGIN
  IF @date IS NULL RETURN NULL -- connections may read it as an empty text below
  RETURN CONVERT(nvarchar(2), MONTH(@date)) + '/' + CONVERT(nvarchar(2), DAY(@date)) + '/'
    + CONVERT(nvarchar(4), YEAR(@date))
END
GO
