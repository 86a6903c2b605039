-- Resumes of the employees, made of their jobs, schools and skills.
SELECT Employee_ID, ROW_NUMBER() OVER (PARTITION BY Employee_ID ORDER BY dbo.YearMonth(End_Date) DESC) AS Place,
  Job_Title + ', ' + Company_Name + ' (' + dbo.YearMonth(Start_Date) + ' to ' + dbo.YearMonth(End_Date) + ')' AS Line, Job_Description AS Task
INTO #jobs FROM dbo.EmployeePastEmployer
GO
SELECT S.EMPLOYEE_ID, ROW_NUMBER() OVER (PARTITION BY S.EMPLOYEE_ID ORDER BY S.Years_Experience DESC, S.Skill_ID) AS Place, K.Description AS Line
INTO #skills FROM dbo.EmployeeSkill S JOIN dbo.IO_Skill K ON K.Code = S.Skill_ID
GO
-- A resume's paragraphs: rich text and search text of each.
SELECT Employee_ID, 1 AS Place, CONVERT(nvarchar(800), '\fs32\b ' + First_Name + ' ' + Last_Name + '\b0\fs20\par ' + Address1 + ', ' + City + ', ' + StateCode + '\par\par ') AS Rich,
  CONVERT(nvarchar(800), First_Name + ' ' + Last_Name + ' ##' + Address1 + ' ##' + City + ', ' + StateCode) AS Plain
INTO #parts FROM dbo.EmployeeMaster WHERE RIGHT(Employee_ID, 1) <> '7'
INSERT INTO #parts SELECT Employee_ID, 1 + Place, '\b ' + Line + '\b0\par ' + Task + '\par\par ', Line + ' ##' + Task FROM #jobs WHERE Place <= 3
INSERT INTO #parts SELECT EMPLOYEE_ID, 4 + Place, CASE Place WHEN 1 THEN '\b Skills:\b0  ' ELSE ', ' END + Line, Line FROM #skills WHERE Place <= 4
INSERT INTO #parts
SELECT employee_id, 9, '\par\par\b Education:\b0  ' + institution_name + ' (' + dbo.YearMonth(Start_Date) + ' to ' + dbo.YearMonth(End_Date) + ')', institution_name FROM dbo.EmployeeEducation
GO
INSERT INTO dbo.Resume (Employee_ID, Resume_RTF, Resume_Text)
SELECT Employee_ID, '{\rtf1\ansi\deff0{\fonttbl{\f0\fswiss Arial;}}\f0 '
    + MAX(CASE Place WHEN 1 THEN Rich ELSE '' END) + MAX(CASE Place WHEN 2 THEN Rich ELSE '' END) + MAX(CASE Place WHEN 3 THEN Rich ELSE '' END)
    + MAX(CASE Place WHEN 4 THEN Rich ELSE '' END) + MAX(CASE Place WHEN 5 THEN Rich ELSE '' END) + MAX(CASE Place WHEN 6 THEN Rich ELSE '' END)
    + MAX(CASE Place WHEN 7 THEN Rich ELSE '' END) + MAX(CASE Place WHEN 8 THEN Rich ELSE '' END) + MAX(CASE Place WHEN 9 THEN Rich ELSE '' END) + '\par}',
  '##' + UPPER(MAX(CASE Place WHEN 1 THEN Plain ELSE '' END) + ' ##' + MAX(CASE Place WHEN 2 THEN Plain ELSE '' END) + ' ##' + MAX(CASE Place WHEN 3 THEN Plain ELSE '' END)
    + ' ##' + MAX(CASE Place WHEN 5 THEN Plain ELSE '' END) + ' ##' + MAX(CASE Place WHEN 6 THEN Plain ELSE '' END) + ' ##' + MAX(CASE Place WHEN 9 THEN Plain ELSE '' END))
FROM #parts GROUP BY Employee_ID HAVING MIN(Place) = 1
GO
DROP TABLE #jobs
DROP TABLE #skills
DROP TABLE #parts
GO
UPDATE dbo.Biography SET BIO_RTF = '{\rtf1\ansi\deff0{\fonttbl{\f0\fswiss Arial;}}\f0\fs20 ' + CONVERT(nvarchar(4000), BIO_Text) + '\par}' WHERE BIO_RTF IS NULL
GO
-- What applicants brought to their interview lies with its history entry: a file, with one byte a letter.
UPDATE H SET AttachType = RTRIM(E.Last_Name) + '.rtf', AttachExtension = '.rtf', IsAttachResume = 1, AttachBinary = CONVERT(varbinary(max), RTRIM(CONVERT(char(8000), CONVERT(nvarchar(max), R.Resume_RTF))))
FROM dbo.History H JOIN dbo.EmployeeMaster E ON E.Employee_ID = H.Employee_ID JOIN dbo.Resume R ON R.Employee_ID = H.Employee_ID
WHERE H.Event = 'IN'
GO
