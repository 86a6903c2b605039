IF OBJECT_ID('dbo.CityLine') IS NOT NULL DROP FUNCTION dbo.CityLine
GO
-- The last line of an address. Below it the country, when it isn't the agency's own.
CREATE FUNCTION dbo.CityLine (@city nvarchar(50), @state nvarchar(10), @postal nvarchar(10), @country nvarchar(10))
RETURNS nvarchar(150) AS
BEGIN
  DECLARE @line nvarchar(150)
  SET @line = RTRIM(CASE WHEN @city > '' THEN RTRIM(@city) + ', ' ELSE '' END
    + CASE WHEN @state > '' THEN RTRIM(@state) + ' ' ELSE '' END + ISNULL(@postal, ''))
  IF RIGHT(@line, 1) = ',' SET @line = LEFT(@line, LEN(@line) - 1)
  IF @country > ''
    SET @line = @line
      + ISNULL((SELECT CHAR(10) + UPPER(C.Description) FROM dbo.CodeGeoCountry C
          WHERE C.Code = @country AND C.IsDefault = 0
            AND EXISTS (SELECT * FROM dbo.CodeGeoCountry WHERE IsDefault = 1)), '')
  RETURN @line
END
GO
