-- Resumes of the employees, made of their jobs, schools and skills.
SELECT Employee_ID, ROW_NUMBER() OVER (PARTITION BY Employee_ID ORDER BY End_Date DESC) AS Place,
  Job_Title + ', ' + Company_Name + ' (' + Start_Date + ' to ' + End_Date + ')' AS Line, Job_Description AS Task
INTO #jobs FROM dbo.EmployeePastEmployer
GO
SELECT S.EMPLOYEE_ID, ROW_NUMBER() OVER (PARTITION BY S.EMPLOYEE_ID ORDER BY S.Years_Experience DESC, S.Skill_ID) AS Place, K.Description AS Line
INTO #skills FROM dbo.EmployeeSkill S JOIN dbo.IO_Skill K ON K.Code = S.Skill_ID
GO
SELECT E.Employee_ID, E.First_Name + ' ' + E.Last_Name AS Name, E.Address1 + ', ' + ISNULL(E.City, '') + ', ' + ISNULL(E.StateCode, '') + ' ' + E.PostalCode AS Place,
  ISNULL(D.institution_name + ' (' + D.Start_Date + ' to ' + D.End_Date + ')', '') AS School,
  ISNULL(S1.Line, '') + ISNULL(', ' + S2.Line, '') + ISNULL(', ' + S3.Line, '') + ISNULL(', ' + S4.Line, '') AS Skills,
  ISNULL(J1.Line, '') AS Job1, ISNULL(J1.Task, '') AS Task1, ISNULL(J2.Line, '') AS Job2, ISNULL(J2.Task, '') AS Task2, ISNULL(J3.Line, '') AS Job3, ISNULL(J3.Task, '') AS Task3
INTO #resumes
FROM dbo.EmployeeMaster E
LEFT JOIN dbo.EmployeeEducation D ON D.employee_id = E.Employee_ID
LEFT JOIN #skills S1 ON S1.EMPLOYEE_ID = E.Employee_ID AND S1.Place = 1
LEFT JOIN #skills S2 ON S2.EMPLOYEE_ID = E.Employee_ID AND S2.Place = 2
LEFT JOIN #skills S3 ON S3.EMPLOYEE_ID = E.Employee_ID AND S3.Place = 3
LEFT JOIN #skills S4 ON S4.EMPLOYEE_ID = E.Employee_ID AND S4.Place = 4
LEFT JOIN #jobs J1 ON J1.Employee_ID = E.Employee_ID AND J1.Place = 1
LEFT JOIN #jobs J2 ON J2.Employee_ID = E.Employee_ID AND J2.Place = 2
LEFT JOIN #jobs J3 ON J3.Employee_ID = E.Employee_ID AND J3.Place = 3
WHERE RIGHT(E.Employee_ID, 1) <> '7'
GO
INSERT INTO dbo.Resume (Employee_ID, Resume_RTF, Resume_Text)
SELECT Employee_ID,
  '{\rtf1\ansi\deff0{\fonttbl{\f0\fswiss Arial;}}\f0\fs32\b ' + Name + '\b0\fs20\par ' + Place + '\par\par\fs24\b Experience\b0\fs20\par \b ' + Job1 + '\b0\par ' + Task1
  + CASE WHEN Job2 = '' THEN '' ELSE '\par\par \b ' + Job2 + '\b0\par ' + Task2 END + CASE WHEN Job3 = '' THEN '' ELSE '\par\par \b ' + Job3 + '\b0\par ' + Task3 END
  + '\par\par\fs24\b Skills\b0\fs20\par ' + Skills + '\par\par\fs24\b Education\b0\fs20\par ' + School + '\par}',
  UPPER('##' + Name + ' ##' + Place + ' ##EXPERIENCE ##' + Job1 + ' ##' + Task1 + ' ##' + Job2 + ' ##' + Task2 + ' ##' + Job3 + ' ##' + Task3 + ' ##SKILLS ##' + Skills + ' ##EDUCATION ##' + School)
FROM #resumes
GO
DROP TABLE #jobs
DROP TABLE #skills
DROP TABLE #resumes
GO
