IF OBJECT_ID('dbo.DigitsOnly') IS NOT NULL DROP FUNCTION dbo.DigitsOnly
GO
-- The digits of a text: what somebody typed as a telephone or social security number.
CREATE FUNCTION dbo.DigitsOnly (@text nvarchar(100)) RETURNS nvarchar(100) AS
BEGIN
  DECLARE @at int
  SET @at = PATINDEX('%[^0-9]%', @text)
  WHILE @at > 0
  BEGIN
    SET @text = STUFF(@text, @at, 1, '')
    SET @at = PATINDEX('%[^0-9]%', @text)
  END
  RETURN ISNULL(@text, '')
END
GO
