IF OBJECT_ID('dbo.AuditedText') IS NOT NULL DROP FUNCTION dbo.AuditedText
GO
-- The expression that tells a column's value of the row D in the audit trail. Of secrets it says only that they were
-- changed; of a bank account it tells the last digits, as lists do.
CREATE FUNCTION dbo.AuditedText (@column nvarchar(100), @type nvarchar(30)) RETURNS nvarchar(300) AS
BEGIN
  DECLARE @value nvarchar(120)
  SET @value = 'D.[' + @column + ']'
  RETURN
    CASE
      WHEN @column LIKE '%Account%Number'
        THEN 'CASE WHEN LEN(' + @value + ') > 4 THEN ''***'' + RIGHT(RTRIM(' + @value + '), 4) WHEN ' + @value
          + ' > '''' THEN ''***'' END'
      WHEN @column LIKE '%SocialSecurity%' OR @column LIKE '%Password%' OR @column LIKE '%PIN'
        THEN 'CASE WHEN ' + @value + ' > '''' THEN ''***'' END'
      WHEN @type = 'bit' THEN 'CASE ' + @value + ' WHEN 1 THEN ''Yes'' WHEN 0 THEN ''No'' END'
      WHEN @type = 'datetime'
        THEN 'REPLACE(CONVERT(nvarchar(10), ' + @value + ', 101) + '' '' + CONVERT(nvarchar(5), ' + @value
          + ', 108), '' 00:00'', '''')'
      ELSE 'CONVERT(nvarchar(255), ' + @value + ')'
    END
END
GO
