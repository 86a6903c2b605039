IF OBJECT_ID('dbo.FMTPHONE') IS NOT NULL DROP FUNCTION dbo.FMTPHONE
GO
-- Ten digits as (123) 456-7890, further ones as extension; anything else as it is.
CREATE FUNCTION dbo.FMTPHONE (@number nvarchar(20)) RETURNS nvarchar(30) AS
BEGIN
  RETURN CASE
    WHEN @number LIKE '[0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9]' -- nearly all
    THEN '(' + STUFF(STUFF(@number, 7, 0, '-'), 4, 0, ') ')
    WHEN LEN(@number) >= 10 AND RTRIM(@number) NOT LIKE '%[^0-9]%'
    THEN RTRIM('(' + SUBSTRING(@number, 1, 3) + ') ' + SUBSTRING(@number, 4, 3) + '-' + SUBSTRING(@number, 7,
      4) + ' ' + SUBSTRING(@number, 11, 10))
    ELSE ISNULL(RTRIM(@number), '') END
END
GO
