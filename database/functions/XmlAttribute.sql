IF OBJECT_ID('dbo.XmlAttribute') IS NOT NULL DROP FUNCTION dbo.XmlAttribute
GO
-- " name="value"", with the value's own quotes and brackets as XML writes them; nothing for an empty value.
CREATE FUNCTION dbo.XmlAttribute (@name nvarchar(100), @value nvarchar(255)) RETURNS nvarchar(2000) AS
BEGIN
  IF ISNULL(@value, '') = '' RETURN ''
  RETURN ' ' + @name + '="'
    + REPLACE(REPLACE(REPLACE(REPLACE(RTRIM(@value), '&', '&amp;'), '<', '&lt;'), '>', '&gt;'), '"', '&quot;') + '"'
END
GO
