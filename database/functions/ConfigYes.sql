IF OBJECT_ID('dbo.ConfigYes') IS NOT NULL DROP FUNCTION dbo.ConfigYes
GO
-- Whether a configuration key says yes: 1, or a word that begins with Y or T.
CREATE FUNCTION dbo.ConfigYes (@key nvarchar(255)) RETURNS bit AS
BEGIN
  IF EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = @key
             AND (RTRIM(ValueString) = '1' OR LEFT(UPPER(ValueString), 1) IN ('Y', 'T')))
    RETURN 1
  RETURN 0
END
GO
