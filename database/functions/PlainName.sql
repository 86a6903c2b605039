IF OBJECT_ID('dbo.PlainName') IS NOT NULL DROP FUNCTION dbo.PlainName
GO
-- A name as it is compared: people write O'Malley, O’Malley and OMalley, U.S. Steel and US Steel, J. P. Harmon and JP
-- Harmon, Smith (Jones), Corbin & Hale and Corbin and Hale, José and Jose. Documents bring blanks and hyphens that keep
-- words on a line.
CREATE FUNCTION dbo.PlainName (@text nvarchar(300)) RETURNS nvarchar(300) AS
BEGIN
  DECLARE @at int, @place int, @accented nvarchar(150), @plain nvarchar(150)
  SET @text = REPLACE(REPLACE(@text, '&', ' and '), NCHAR(160), ' ')
  SET @at = PATINDEX('%[^a-z][a-z]. [a-z].%', ' ' + @text)
  WHILE @at > 0
  BEGIN
    SET @text = STUFF(@text, @at + 2, 1, '')
    SET @at = PATINDEX('%[^a-z][a-z]. [a-z].%', ' ' + @text)
  END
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
  SET @accented = N'áàâäãåāăąçćčďđéèêëēęěğíìîïīıłľñńňóòôöõøōőřśšşșťţțúùûüūůűýÿźžż'
    + N'ạảấầẩẫậắằẳẵặẹẻẽếềểễệỉịĩọỏốồổỗộơớờởỡợụủũưứừửữựỳỵỷỹ'
  SET @plain = N'aaaaaaaaacccddeeeeeeegiiiiiillnnnoooooooorsssstttuuuuuuuyyzzz'
    + N'aaaaaaaaaaaaeeeeeeeeiiiooooooooooooouuuuuuuuuyyyy'
  SET @at = PATINDEX('%[' + @accented + ']%', @text)
  WHILE @at BETWEEN 1 AND LEN(@text)
  BEGIN
    SET @place = CHARINDEX(SUBSTRING(@text, @at, 1), @accented)
    IF @place > 0 SET @text = STUFF(@text, @at, 1, SUBSTRING(@plain, @place, 1))
    SET @at = @at + 1
  END
  RETURN @text
END
GO
