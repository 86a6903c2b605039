-- Makes a trigger for each table whose keys stand in others (KeptKeys): a row that is still needed can't be deleted or
-- get another key, whoever tries it and how. What belongs to a row is deleted before it. Rows that came with the
-- program stay.
DECLARE @table nvarchar(60), @key nvarchar(60), @called nvarchar(200), @instead nvarchar(100), @names nvarchar(1000),
  @uses nvarchar(max), @trigger nvarchar(max)
SELECT TableName, UsedIn, UsedColumn, REPLACE(Name, '''', '''''') AS Name INTO #places FROM dbo.KeyUses WHERE Name > ''
SELECT TableName, Called, Instead, Names INTO #kept FROM dbo.KeptKeys
WHILE EXISTS (SELECT * FROM #kept)
BEGIN
  SELECT TOP 1 @table = TableName, @called = Called, @instead = Instead, @names = Names FROM #kept
  SET @key = COL_NAME(OBJECT_ID('dbo.' + @table), 1)
  SET @uses = ISNULL(dbo.Joined((SELECT N'
  UNION SELECT GoneKey, ''' + Name + N''' FROM #gone_{table}
  WHERE EXISTS (SELECT * FROM dbo.' + UsedIn + N' WHERE ' + UsedColumn + N' = GoneKey)'
    FROM #places WHERE TableName = @table ORDER BY UsedIn, UsedColumn FOR XML PATH(''))), '') + N'
  UNION SELECT GoneKey, ''custom fields'' FROM #gone_{table}
  WHERE EXISTS (SELECT * FROM dbo.JexCustomFieldDefinitions D
    JOIN dbo.JexCustomFieldValues V ON V.ComponentID = D.ComponentID
    WHERE D.A_JexLookupTable = ''{table}'' AND V.Value = CONVERT(nvarchar(60), GoneKey))
  UNION SELECT GoneKey, ''the online application'' FROM #gone_{table}
  WHERE EXISTS (SELECT * FROM dbo.Dravik_MultiChoice
    WHERE IO_Table = ''{table}'' AND Code = CONVERT(nvarchar(60), GoneKey))'
  IF COL_LENGTH('dbo.' + @table, 'IsJexOnly') IS NOT NULL
    SET @uses = @uses + N'
  UNION SELECT GoneKey, ''Korvel itself'' FROM #gone_{table}
  WHERE GoneKey IN (SELECT {key} FROM deleted WHERE IsJexOnly = 1)'
  IF CHARINDEX('\', @names) > 0 -- a setting may hold several codes
    SET @uses = @uses + N'
  UNION SELECT GoneKey, ''the setting '' + ConfigKey FROM #gone_{table}
  JOIN dbo.JexSysConfig ON CHARINDEX('','' + RTRIM(GoneKey) + '','',
    '','' + REPLACE(REPLACE(ValueString, ''/'', '',''), '' '', '''') + '','') > 0
  WHERE CHARINDEX(RIGHT(ConfigKey, CHARINDEX(''\'', REVERSE(ConfigKey))) + '' '', ''' + @names + N' '') > 0'
  SET @trigger = N'CREATE TRIGGER dbo.{table}_Kept ON dbo.{table} FOR UPDATE, DELETE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
IF EXISTS (SELECT * FROM inserted) AND NOT UPDATE({key}) RETURN
SELECT {key} AS GoneKey INTO #gone_{table} FROM deleted WHERE {key} NOT IN (SELECT {key} FROM dbo.{table})
IF @@ROWCOUNT = 0 RETURN
SELECT GoneKey, Name INTO #uses_{table} FROM (
  SELECT GoneKey, N'''' AS Name FROM #gone_{table} WHERE 1 = 0' + @uses + N') U
IF @@ROWCOUNT = 0 RETURN
DECLARE @called nvarchar(200), @users nvarchar(max), @text nvarchar(2000)
SELECT TOP 1 @called = ISNULL(' + ISNULL(NULLIF(@called, ''), 'NULL') + N', RTRIM({key})),
  @users = dbo.Joined((SELECT '', '' + Name FROM #uses_{table} WHERE GoneKey = {key} ORDER BY Name FOR XML PATH('''')))
FROM deleted WHERE {key} IN (SELECT GoneKey FROM #uses_{table})
SET @text = ''"'' + @called + ''" is in use and can''''t be ''
  + CASE WHEN EXISTS (SELECT * FROM inserted) THEN ''renamed'' ELSE ''deleted'' END + ''.''
  + CHAR(10) + CHAR(10) + ''It is used in: '' + SUBSTRING(@users, 3, 1500) + ''.'''
    + CASE WHEN @instead > '' THEN N' + CHAR(10) + CHAR(10) + ''' + @instead + N'''' ELSE N'' END + N'
;THROW 50000, @text, 1'
  SET @trigger = REPLACE(REPLACE(@trigger, N'{table}', @table), N'{key}', @key)
  IF OBJECT_ID('dbo.' + @table + '_Kept', 'TR') IS NOT NULL EXEC ('DROP TRIGGER dbo.' + @table + '_Kept')
  EXEC (@trigger)
  DELETE #kept WHERE TableName = @table
END
GO
