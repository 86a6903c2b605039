IF OBJECT_ID('dbo.JexUS_EXEC_CRITERIA', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUS_EXEC_CRITERIA
GO
-- Runs a stored full-text search and keeps its 5,000 best hits; FoundCount of the search tells how many there were. Its
-- scope names the places: /ACTRES/ resumes, /ARCRES/ older resumes in the history, /BIO/ biographies, /COM/ comments of
-- the history, /ATT/ other attachments; and may limit the people: /APPDATE:'from':'to'/ by application (either may be
-- NULL), /STATUS='x'/ by status. Comments about payroll are found by those alone who may see them.
CREATE PROCEDURE dbo.JexUS_EXEC_CRITERIA @search char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @text nvarchar(2000), @scope nvarchar(100), @function nvarchar(20), @rest nvarchar(100), @from datetime,
  @to datetime, @status nvarchar(10), @person nvarchar(100), @history nvarchar(200), @query nvarchar(max)
SELECT @text = REPLACE(BooleanSearchText, '''''', ''''), @scope = SearchType,
  @function = CASE FreeTextQuery WHEN 1 THEN 'FREETEXTTABLE' ELSE 'CONTAINSTABLE' END
FROM dbo.FennickRecentSearches
WHERE SearchKey = @search
DELETE dbo.WORK_FennickResults WHERE SearchKey = @search
IF ISNULL(@text, '') = '' RETURN
IF @scope LIKE '%/APPDATE:%'
BEGIN
  SET @rest = SUBSTRING(@scope, CHARINDEX('/APPDATE:', @scope) + 9, 100)
  IF @rest LIKE '''%' SET @from = CONVERT(datetime, SUBSTRING(@rest, 2, 10), 101)
  SET @rest = SUBSTRING(@rest, CHARINDEX(':', @rest) + 1, 100)
  IF @rest LIKE '''%' SET @to = DATEADD(day, 1, CONVERT(datetime, SUBSTRING(@rest, 2, 10), 101))
END
IF @scope LIKE '%/STATUS=''%'
BEGIN
  SET @rest = SUBSTRING(@scope, CHARINDEX('/STATUS=', @scope) + 9, 100)
  SET @status = LEFT(@rest, CHARINDEX('''', @rest + '''') - 1)
END
SET @person = N'SELECT [KEY], [KEY] AS Employee_ID, RANK FROM ' + @function
SET @history = N'SELECT History_ID AS [KEY], Employee_ID, Hits AS RANK FROM dbo.SearchHistory'
  + CASE @function WHEN 'FREETEXTTABLE' THEN N'Freely' ELSE N'' END + N'(@text) WHERE Place = '

CREATE TABLE #hits (ObjectType nvarchar(10) COLLATE DATABASE_DEFAULT, ObjectKey char(8) COLLATE DATABASE_DEFAULT,
  Employee_ID char(8) COLLATE DATABASE_DEFAULT NULL, Rank int)
-- People are asked for by key, one by one: joined, a server may begin with all people of a status.
SET @query = ISNULL(dbo.Joined((SELECT N'INSERT INTO #hits SELECT ''' + P.Kind
      + N''', K.[KEY], K.Employee_ID, K.RANK FROM (' + P.Found + N') K WHERE 1 = 1'
      + CASE
          WHEN @status IS NULL THEN N''
          ELSE N' AND (SELECT E.Status FROM dbo.EmployeeMaster E WHERE E.Employee_ID = K.Employee_ID) = @status'
        END
      + CASE
          WHEN @from IS NULL THEN N''
          ELSE N' AND (SELECT A.Application_Date FROM dbo.EmployeeApplication A WHERE A.Employee_ID = K.Employee_ID)'
            + N' >= @from'
        END
      + CASE
          WHEN @to IS NULL THEN N''
          ELSE N' AND (SELECT A.Application_Date FROM dbo.EmployeeApplication A WHERE A.Employee_ID = K.Employee_ID)'
            + N' < @to'
        END + N' '
    FROM (VALUES ('ACTRES', @person + N'(dbo.Resume, Resume_Text, @text)'),
        ('BIO', @person + N'(dbo.Biography, BIO_Text, @text)'), ('COM', @history + N'''COM'''),
        ('ARCRES', @history + N'''ATT'' AND IsAttachResume = 1'),
        ('ATT', @history + N'''ATT'' AND IsAttachResume = 0')) P (Kind, Found)
    WHERE @scope LIKE '%/' + P.Kind + '/%' FOR XML PATH(''))),
  N'')
EXEC sp_executesql @query, N'@text nvarchar(2000), @status nvarchar(10), @from datetime, @to datetime', @text, @status,
  @from, @to
UPDATE dbo.FennickRecentSearches SET FoundCount = (SELECT COUNT(*) FROM #hits), SearchDateTime = GETDATE()
WHERE SearchKey = @search
INSERT INTO dbo.WORK_FennickResults (SearchKey, ObjectType, ObjectKey, Employee_ID, Rank)
SELECT TOP 5000 @search, ObjectType, ObjectKey, Employee_ID, Rank
FROM #hits
ORDER BY Rank DESC, ObjectKey DESC
GO
