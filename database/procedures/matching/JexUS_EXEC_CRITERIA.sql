IF OBJECT_ID('dbo.JexUS_EXEC_CRITERIA', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUS_EXEC_CRITERIA
GO
-- Runs a stored full-text search and keeps its hits. Its scope names the places: /ACTRES/ resumes, /ARCRES/ older
-- resumes in the history, /BIO/ biographies, /COM/ comments of the history, /ATT/ other attachments; and may limit the
-- people: /APPDATE:'from':'to'/ by application (either may be NULL), /STATUS='x'/ by status.
CREATE PROCEDURE dbo.JexUS_EXEC_CRITERIA @search char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @text nvarchar(2000), @scope varchar(100), @word varchar(10), @rest varchar(100), @from datetime, @to datetime, @status varchar(10), @query nvarchar(max)
SELECT @text = REPLACE(BooleanSearchText, '''''', ''''), @scope = SearchType, @word = CASE FreeTextQuery WHEN 1 THEN 'FREETEXT' ELSE 'CONTAINS' END
FROM dbo.FennickRecentSearches WHERE SearchKey = @search
DELETE dbo.WORK_FennickResults WHERE SearchKey = @search
IF ISNULL(@text, '') = '' RETURN
IF @scope LIKE '%/APPDATE:%'
BEGIN
  SET @rest = SUBSTRING(@scope, CHARINDEX('/APPDATE:', @scope) + 9, 100)
  IF @rest LIKE '''%' SET @from = CONVERT(datetime, SUBSTRING(@rest, 2, 10), 101)
  SET @rest = SUBSTRING(@rest, CHARINDEX(':', @rest) + 1, 100)
  IF @rest LIKE '''%' SET @to = CONVERT(datetime, SUBSTRING(@rest, 2, 10), 101)
END
IF @scope LIKE '%/STATUS=''%'
BEGIN
  SET @rest = SUBSTRING(@scope, CHARINDEX('/STATUS=', @scope) + 9, 100)
  SET @status = LEFT(@rest, CHARINDEX('''', @rest + '''') - 1)
END

CREATE TABLE #hits (ObjectType varchar(10), ObjectKey char(8), Employee_ID char(8) NULL)
SET @query = N''
SELECT @query = @query + N'INSERT INTO #hits SELECT ''' + P.Kind + N''', ' + P.KeyColumn + N', Employee_ID FROM dbo.' + P.Place + @word + N'(' + P.Words + N', @text) '
FROM (VALUES ('ACTRES', 'Employee_ID', 'Resume WHERE ', 'Resume_Text'), ('BIO', 'Employee_ID', 'Biography WHERE ', 'BIO_Text'), ('COM', 'History_ID', 'History WHERE ', '(InternetSMTPSubject, Comment)'),
  ('ARCRES', 'History_ID', 'History WHERE IsAttachResume = 1 AND ', 'Comment'), ('ATT', 'History_ID', 'History WHERE IsAttachResume = 0 AND AttachType > '''' AND ', 'Comment')) P (Kind, KeyColumn, Place, Words)
WHERE @scope LIKE '%/' + P.Kind + '/%'
EXEC sp_executesql @query, N'@text nvarchar(2000)', @text
INSERT INTO dbo.WORK_FennickResults (SearchKey, ObjectType, ObjectKey, Employee_ID, Rank)
SELECT DISTINCT @search, H.ObjectType, H.ObjectKey, H.Employee_ID, 0
FROM #hits H LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = H.Employee_ID LEFT JOIN dbo.EmployeeApplication A ON A.Employee_ID = H.Employee_ID
WHERE (@status IS NULL OR E.Status = @status) AND (@from IS NULL OR A.Application_Date >= @from) AND (@to IS NULL OR A.Application_Date < DATEADD(day, 1, @to))
GO
