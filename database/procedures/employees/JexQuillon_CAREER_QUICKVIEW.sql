IF OBJECT_ID('dbo.JexQuillon_CAREER_QUICKVIEW', 'P') IS NOT NULL DROP PROCEDURE dbo.JexQuillon_CAREER_QUICKVIEW
GO
-- A readable brief of one side of an employee, a line a row: Chunky (overview), Interview, Interview Summary, Skill,
-- TestScore, History, Assignment, Merit, Education, Emppemp (former employers), Credentials, Assignment Requirements.
CREATE PROCEDURE dbo.JexQuillon_CAREER_QUICKVIEW @section nvarchar(30), @employee char(8) AS
SET NOCOUNT ON
CREATE TABLE #lines (LineKey int IDENTITY(1,1) NOT NULL PRIMARY KEY, Line nvarchar(max))
IF @section = 'Chunky'
BEGIN
  INSERT INTO #lines (Line)
  SELECT RTRIM(First_Name) + ' ' + RTRIM(Last_Name) + CASE WHEN Status = '1' THEN '' ELSE ' (inactive)' END
  FROM dbo.EmployeeMaster
  WHERE Employee_ID = @employee
  INSERT INTO #lines (Line)
  SELECT 'Phone ' + dbo.FMTPHONE(Phone) + '   ' + ISNULL(InternetSMTPEmail, '')
  FROM dbo.EmployeeMaster
  WHERE Employee_ID = @employee
  INSERT INTO #lines (Line)
  SELECT 'Wants ' + CONVERT(nvarchar(20), WageDesired) + ' an hour, available from '
    + ISNULL(dbo.fmt_date(First_Date_Available), 'now')
  FROM dbo.EmployeeAvailability
  WHERE Employee_ID = @employee
  INSERT INTO #lines (Line)
  SELECT TOP 10 RTRIM(S.Description) + CASE
    WHEN E.Years_Experience > 0 THEN ', ' + CONVERT(nvarchar(12), E.Years_Experience) + CASE
      WHEN E.Years_Experience = 1 THEN ' year' ELSE ' years' END ELSE '' END
  FROM dbo.EmployeeSkill E
  JOIN dbo.IO_Skill S ON S.Code = E.Skill_ID
  WHERE E.EMPLOYEE_ID = @employee
  ORDER BY E.Years_Experience DESC
END
ELSE IF @section = 'Interview'
  INSERT INTO #lines (Line)
  SELECT RTRIM(Q.Question_Short) + ': ' + CONVERT(nvarchar(max), A.Answer_Text)
  FROM dbo.EmployeeInterview A
  JOIN dbo.CFG_EmployeeInterview Q ON Q.Question_ID = A.Question_ID
  WHERE A.Employee_ID = @employee
  ORDER BY Q.Category, Q.Sequence
ELSE IF @section = 'Interview Summary'
  INSERT INTO #lines (Line)
  SELECT 'Interviewed by ' + ISNULL(Interview_user, '') + ' on ' + ISNULL(dbo.fmt_date(Interview_DateTime), '') + '. '
    + ISNULL(comment, '')
  FROM dbo.EmployeeInterviewSummary
  WHERE Employee_ID = @employee
ELSE IF @section = 'Skill'
  INSERT INTO #lines (Line)
  SELECT E.Skill_ID + ' ' + RTRIM(S.Description) + CASE
    WHEN E.Years_Experience > 0 THEN ', ' + CONVERT(nvarchar(12), E.Years_Experience) + CASE
      WHEN E.Years_Experience = 1 THEN ' year' ELSE ' years' END ELSE '' END + ISNULL(', ' + C.Description, '')
  FROM dbo.EmployeeSkill E
  JOIN dbo.IO_Skill S ON S.Code = E.Skill_ID
  LEFT JOIN dbo.IO_SkillConfidence C ON C.Code = E.Confidence
  WHERE E.EMPLOYEE_ID = @employee
  ORDER BY E.Skill_ID
ELSE IF @section = 'TestScore'
  INSERT INTO #lines (Line)
  SELECT T.Line
  FROM dbo.EmployeeTestScore E
  CROSS APPLY (SELECT 1 AS N, 'Test 1: ' + E.Score_1 AS Line
    UNION ALL
    SELECT 2, 'Test 2: ' + E.Score_2
    UNION ALL
    SELECT 3, 'Test 3: ' + E.Score_3
    UNION ALL
    SELECT 4, 'Test 4: ' + E.Score_4
    UNION ALL
    SELECT 5, 'Test 5: ' + E.Score_5
    UNION ALL
    SELECT 6, 'Test 6: ' + E.Score_6
    UNION ALL
    SELECT 99, E.Comment) T
  WHERE E.EMPLOYEE_ID = @employee AND T.Line IS NOT NULL
  ORDER BY T.N
ELSE IF @section = 'History'
  INSERT INTO #lines (Line)
  SELECT TOP 50 dbo.fmt_date(H.Actual_DateTime) + ' ' + ISNULL(E.Description, '') + ': '
    + ISNULL(REPLACE(CONVERT(nvarchar(500), H.Comment), '''''', ''''), '')
  FROM dbo.History H
  LEFT JOIN dbo.IO_HistoryEvent E ON E.Code = H.Event
  WHERE H.Employee_ID = @employee AND (H.IsPayrollRelated = 0 OR dbo.MaySeePayroll() = 1)
  ORDER BY H.Actual_DateTime DESC
ELSE IF @section = 'Assignment'
  INSERT INTO #lines (Line)
  SELECT dbo.fmt_date(A.Start_DateTime) + ' to ' + ISNULL(dbo.fmt_date(A.End_Actual_Date), 'now') + ' '
    + RTRIM(C.Customer_Name) + ', ' + ISNULL(O.Position_Title, '')
  FROM dbo.OrderAssignment A
  JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
  JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
  WHERE A.Employee_ID = @employee
  ORDER BY A.Start_DateTime DESC
ELSE IF @section = 'Merit'
  INSERT INTO #lines (Line)
  SELECT dbo.fmt_date(Appraisal_Date) + ' score ' + ISNULL(CONVERT(nvarchar(12), Score), '-') + '. '
    + ISNULL(Strength, '')
  FROM dbo.Tamsin_AssignmentMerit
  WHERE Employee_ID = @employee
  ORDER BY Appraisal_Date DESC
ELSE IF @section = 'Education'
  INSERT INTO #lines (Line)
  SELECT RTRIM(E.institution_name) + ISNULL(', ' + D.Description, '') + ISNULL(', ' + E.Major_study, '')
  FROM dbo.EmployeeEducation E
  LEFT JOIN dbo.IO_EducationDegree D ON D.Code = E.Degree
  WHERE E.employee_id = @employee
  ORDER BY E.Education_ID DESC
ELSE IF @section = 'Emppemp'
  INSERT INTO #lines (Line)
  SELECT RTRIM(Company_Name) + ISNULL(', ' + Job_Title, '') + ISNULL(': ' + Job_Description, '')
  FROM dbo.EmployeePastEmployer
  WHERE employee_id = @employee
  ORDER BY Past_Employer_ID DESC
ELSE IF @section = 'Credentials'
  INSERT INTO #lines (Line)
  SELECT RTRIM(K.Description) + ISNULL(', expires ' + dbo.fmt_date(E.ExpirationDate), '')
  FROM dbo.EmployeeCredentials E
  JOIN dbo.IO_Credential K ON K.Code = E.Credential_ID
  WHERE E.Employee_ID = @employee
  ORDER BY K.Description
ELSE IF @section = 'Assignment Requirements'
  INSERT INTO #lines (Line)
  SELECT RTRIM(K.Description) + ISNULL(', met ' + dbo.fmt_date(E.Date_Met), '')
  FROM dbo.EmployeeAssignmentRequirements E
  JOIN dbo.IO_AssignmentRequirements K ON K.Code = E.Assignment_Requirement
  WHERE E.employee_id = @employee
  ORDER BY K.Description
SELECT ISNULL(Line, '') AS Line FROM #lines ORDER BY LineKey
GO
