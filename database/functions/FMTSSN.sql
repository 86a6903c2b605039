IF OBJECT_ID('dbo.FMTSSN') IS NOT NULL DROP FUNCTION dbo.FMTSSN
GO
-- 123456789 as 123-45-6789; anything else as it is.
CREATE FUNCTION dbo.FMTSSN (@number nvarchar(11)) RETURNS nvarchar(11) AS
BEGIN
  SET @number = RTRIM(@number)
  IF @number LIKE '[0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9]'
    RETURN SUBSTRING(@number, 1, 3) + '-' + SUBSTRING(@number, 4, 2) + '-' + SUBSTRING(@number, 6, 4)
  RETURN ISNULL(@number, '')
END
GO
