IF OBJECT_ID('dbo.SearchedPhone') IS NOT NULL DROP FUNCTION dbo.SearchedPhone
GO
-- The digits of a search text that can be a telephone number or a part of one, as numbers are stored; else NULL.
CREATE FUNCTION dbo.SearchedPhone (@search nvarchar(100)) RETURNS nvarchar(100) AS
BEGIN
  DECLARE @digits nvarchar(100)
  SET @search = dbo.WithoutExtension(@search)
  SET @digits = dbo.PhoneDigits(@search)
  RETURN CASE WHEN LTRIM(@search) LIKE '[0-9(+]%' AND @search NOT LIKE '%[a-z]%' AND LEN(@digits) > 2 THEN @digits END
END
GO
