-- The settings text that workstations copy: dates, captions of the agency's own fields, configuration keys. The
-- administration renews it after every change.
IF NOT EXISTS (SELECT * FROM dbo.CFG_SystemFile WHERE Extension = 'INI')
BEGIN
  DECLARE @line char(2), @text varchar(max), @captions varchar(max), @query nvarchar(max)
  SET @line = CHAR(13) + CHAR(10)
  SELECT @text = '[Path]' + @line + 'WorkstationDate=' + RTRIM(ISNULL(Admin_Last_Update, '')) + @line + 'ServerVersion=' + RTRIM(ISNULL(Version, ''))
    + @line + @line + '[CustomLabel]' + @line
  FROM dbo.CFG_Domain
  SELECT @query = ISNULL(@query, '') + '+ ''' + COLUMN_NAME + '='' + RTRIM(ISNULL(' + COLUMN_NAME + ', '''')) + CHAR(13) + CHAR(10)'
  FROM INFORMATION_SCHEMA.COLUMNS WHERE TABLE_NAME = 'CFG_Domain' AND COLUMN_NAME LIKE '%[_]UD[_]%'
  SET @query = 'SELECT @captions = ''''' + @query + ' FROM dbo.CFG_Domain'
  EXEC sp_executesql @query, N'@captions varchar(max) OUTPUT', @captions OUTPUT
  SET @text = @text + @captions + @line + '[SystemConfiguration]' + @line
  SELECT @text = @text + RTRIM(ConfigKey) + '=' + RTRIM(ISNULL(ValueString, '')) + @line FROM dbo.JexSysConfig
  SET @text = @text + @line + '[Employee]' + @line + @line + '[Customer]' + @line + @line + '[Division]' + @line + @line + '[Contact]' + @line
    + @line + '[Order]' + @line + @line + '[Assignment]' + @line
  INSERT INTO dbo.CFG_SystemFile (Extension, BinaryImage, FileDateTime) VALUES ('INI', CONVERT(varbinary(max), @text), GETDATE())
END
GO
