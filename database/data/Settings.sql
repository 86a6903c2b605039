-- The settings text that workstations copy: dates, captions of the agency's own fields (of tests alone, until it names
-- them), configuration keys. The administration renews it after every change.
IF NOT EXISTS (SELECT * FROM dbo.CFG_SystemFile WHERE Extension = 'INI')
BEGIN
  DECLARE @line char(2), @text nvarchar(max)
  SET @line = CHAR(13) + CHAR(10)
  SET @text = 'UPDATE dbo.CFG_Domain SET Domain_ID = Domain_ID'
    + dbo.Joined((SELECT ', ' + COLUMN_NAME + ' = ''Test ' + SUBSTRING(COLUMN_NAME, 9, 3) + ''''
      FROM INFORMATION_SCHEMA.COLUMNS
      WHERE TABLE_NAME = 'CFG_Domain' AND COLUMN_NAME LIKE 'Test[_]UD[_]%' FOR XML PATH('')))
  EXEC (@text)
  SELECT @text = '[Path]' + @line + 'WorkstationDate=' + RTRIM(ISNULL(Admin_Last_Update, '')) + @line + 'ServerVersion=' + RTRIM(ISNULL(Version, ''))
    + @line + @line + '[CustomLabel]' + @line
  FROM dbo.CFG_Domain
  SET @text = @text + ISNULL(dbo.Joined((SELECT COLUMN_NAME + '='
        + CASE WHEN COLUMN_NAME LIKE 'Test[_]UD[_]%' THEN 'Test ' + SUBSTRING(COLUMN_NAME, 9, 3) ELSE '' END + @line
      FROM INFORMATION_SCHEMA.COLUMNS
      WHERE TABLE_NAME = 'CFG_Domain' AND COLUMN_NAME LIKE '%[_]UD[_]%' ORDER BY ORDINAL_POSITION FOR XML PATH(''))), '') + @line + '[SystemConfiguration]' + @line
  SET @text = @text + ISNULL(dbo.Joined((SELECT RTRIM(ConfigKey) + '=' + RTRIM(ISNULL(ValueString, '')) + @line FROM dbo.JexSysConfig
      ORDER BY ConfigKey FOR XML PATH(''))), '') + @line + '[Employee]' + @line + @line + '[Customer]' + @line + @line + '[Division]' + @line + @line + '[Contact]' + @line
    + @line + '[Order]' + @line + @line + '[Assignment]' + @line
  INSERT INTO dbo.CFG_SystemFile (Extension, BinaryImage, FileDateTime) VALUES ('INI', CONVERT(varbinary(max), @text), GETDATE())
END
GO
