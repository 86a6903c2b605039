IF OBJECT_ID('dbo.PlainName') IS NOT NULL DROP FUNCTION dbo.PlainName
GO
-- A name as it is compared: people write O'Malley, O’Malley and OMalley, U.S. Steel and US Steel, Smith (Jones),
-- Corbin & Hale and Corbin and Hale. Documents bring blanks and hyphens that keep words on a line.
CREATE FUNCTION dbo.PlainName (@text nvarchar(300)) RETURNS nvarchar(300) AS
BEGIN
  DECLARE @at int
  SET @text = REPLACE(REPLACE(@text, '&', ' and '), NCHAR(160), ' ')
  SET @at = PATINDEX(N'%[''’‘`´.]%', @text)
  WHILE @at > 0
  BEGIN
    SET @text = STUFF(@text, @at, 1, '')
    SET @at = PATINDEX(N'%[''’‘`´.]%', @text)
  END
  SET @at = PATINDEX(N'%[-,/()"“”‐‑–]%', @text)
  WHILE @at > 0
  BEGIN
    SET @text = STUFF(@text, @at, 1, ' ')
    SET @at = PATINDEX(N'%[-,/()"“”‐‑–]%', @text)
  END
  RETURN @text
END
GO
