IF OBJECT_ID('dbo.FixedText') IS NOT NULL DROP FUNCTION dbo.FixedText
GO
-- A text in a column of a file with fixed places: cut, or filled with blanks.
CREATE FUNCTION dbo.FixedText (@text nvarchar(255), @width int) RETURNS nvarchar(255) AS
BEGIN
  RETURN LEFT(ISNULL(@text, '') + SPACE(@width), @width)
END
GO
