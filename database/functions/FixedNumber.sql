IF OBJECT_ID('dbo.FixedNumber') IS NOT NULL DROP FUNCTION dbo.FixedNumber
GO
-- An amount in a column of a file with fixed places: in cents, zeros in front. A negative one begins with a minus.
CREATE FUNCTION dbo.FixedNumber (@amount money, @width int) RETURNS nvarchar(30) AS
BEGIN
  DECLARE @digits nvarchar(30)
  SET @digits = RTRIM(CONVERT(bigint, ABS(ROUND(ISNULL(@amount, 0), 2)) * 100))
  RETURN CASE WHEN @amount < 0 THEN '-' + RIGHT(REPLICATE('0', @width) + @digits, @width - 1)
    ELSE RIGHT(REPLICATE('0', @width) + @digits, @width) END
END
GO
