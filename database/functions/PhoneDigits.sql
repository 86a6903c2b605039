IF OBJECT_ID('dbo.PhoneDigits') IS NOT NULL DROP FUNCTION dbo.PhoneDigits
GO
-- The digits of a telephone number or of a part of one, without the 1 of the country: as numbers are stored.
CREATE FUNCTION dbo.PhoneDigits (@text nvarchar(100)) RETURNS nvarchar(100) AS
BEGIN
  SET @text = dbo.DigitsOnly(@text)
  RETURN CASE WHEN @text LIKE '1__________' THEN RIGHT(@text, 10) ELSE @text END
END
GO
