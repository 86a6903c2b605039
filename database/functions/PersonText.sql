IF OBJECT_ID('dbo.PersonText') IS NOT NULL DROP FUNCTION dbo.PersonText
GO
-- What lookups find a person by. Names of several words are in it as one word, too: De La Cruz is looked for as delacruz.
CREATE FUNCTION dbo.PersonText (@first nvarchar(50), @nick nvarchar(50), @last nvarchar(50)) RETURNS nvarchar(300) AS
BEGIN
  SET @first = ISNULL(@first, '')
  SET @last = ISNULL(@last, '')
  RETURN @first + ' ' + ISNULL(@nick, '') + ' ' + @last + ' ' + REPLACE(REPLACE(@last, ' ', ''), '-', '') + ' '
    + REPLACE(REPLACE(@first, ' ', ''), '-', '')
END
GO
