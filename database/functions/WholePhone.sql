IF OBJECT_ID('dbo.WholePhone') IS NOT NULL DROP FUNCTION dbo.WholePhone
GO
-- The ten digits of a telephone number as somebody wrote it, without its extension: "217-555-0003 x45". NULL when it isn't
-- a whole number.
CREATE FUNCTION dbo.WholePhone (@text nvarchar(100)) RETURNS nvarchar(10) AS
BEGIN
  SET @text = SUBSTRING(@text, PATINDEX('%[0-9]%', @text + '0'), 100)
  SET @text = dbo.PhoneDigits(LEFT(@text, PATINDEX('%[a-z#]%', @text + 'x') - 1))
  RETURN CASE WHEN LEN(@text) = 10 THEN @text END
END
GO
