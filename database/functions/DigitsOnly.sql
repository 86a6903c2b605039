IF OBJECT_ID('dbo.DigitsOnly') IS NOT NULL DROP FUNCTION dbo.DigitsOnly
GO
-- The digits of a text: what somebody typed as a telephone or social security number.
CREATE FUNCTION dbo.DigitsOnly (@text varchar(100)) RETURNS varchar(100) AS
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
