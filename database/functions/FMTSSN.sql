IF OBJECT_ID('dbo.FMTSSN') IS NOT NULL DROP FUNCTION dbo.FMTSSN
GO
-- 123456789 as 123-45-6789, or as ***-**-6789 for a user who may not see whole numbers; anything else as it is.
CREATE FUNCTION dbo.FMTSSN (@number nvarchar(11)) RETURNS nvarchar(11) AS
BEGIN
  SET @number = RTRIM(@number)
  IF @number LIKE '[0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9][0-9]'
    RETURN
      CASE
        WHEN dbo.CurrentUserKey() = 'SA'
          OR EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = dbo.CurrentUserKey() AND IsFullSSNVisible = 1)
          THEN SUBSTRING(@number, 1, 3) + '-' + SUBSTRING(@number, 4, 2)
        ELSE '***-**'
      END + '-' + SUBSTRING(@number, 6, 4)
  RETURN ISNULL(@number, '')
END
GO
