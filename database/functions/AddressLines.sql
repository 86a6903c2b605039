IF OBJECT_ID('dbo.AddressLines') IS NOT NULL DROP FUNCTION dbo.AddressLines
GO
-- An address as it stands on an envelope, below the name. Empty lines close up.
CREATE FUNCTION dbo.AddressLines (@first nvarchar(50), @second nvarchar(50), @city nvarchar(50), @state nvarchar(10),
  @postal nvarchar(10), @country nvarchar(10)) RETURNS nvarchar(300) AS
BEGIN
  RETURN CASE WHEN @first > '' THEN RTRIM(@first) + CHAR(10) ELSE '' END
    + CASE WHEN @second > '' THEN RTRIM(@second) + CHAR(10) ELSE '' END
    + dbo.CityLine(@city, @state, @postal, @country)
END
GO
