IF OBJECT_ID('dbo.FixedCount') IS NOT NULL DROP FUNCTION dbo.FixedCount
GO
-- A whole number in a column of a file with fixed places: zeros in front, the last digits when it is too long.
CREATE FUNCTION dbo.FixedCount (@number bigint, @width int) RETURNS nvarchar(30) AS
BEGIN
  RETURN RIGHT(REPLICATE('0', @width) + CONVERT(nvarchar(20), ISNULL(@number, 0)), @width)
END
GO
