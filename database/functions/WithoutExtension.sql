IF OBJECT_ID('dbo.WithoutExtension') IS NOT NULL DROP FUNCTION dbo.WithoutExtension
GO
-- A telephone number without its extension: "217-555-0003 x45", "555-0003 ext. 12". Any other text stays as it is.
CREATE FUNCTION dbo.WithoutExtension (@text nvarchar(200)) RETURNS nvarchar(200) AS
BEGIN
  DECLARE @number nvarchar(200), @rest nvarchar(200)
  SET @number = LEFT(@text, PATINDEX('%[a-z]%', @text + 'x') - 1)
  SET @rest = REPLACE(REPLACE(SUBSTRING(@text, LEN(@number + '.'), 200), 'extension', 'x'), 'ext', 'x')
  RETURN CASE WHEN LEN(dbo.DigitsOnly(@number)) > 3 AND @rest LIKE 'x%[0-9]' AND @rest NOT LIKE '_%[a-z]%' THEN @number
              ELSE @text END
END
GO
