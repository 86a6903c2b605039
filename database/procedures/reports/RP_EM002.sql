IF OBJECT_ID('dbo.RP_EM002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_EM002
GO
-- Active employees without an assignment or a career job who are available, or will be, or never said. A skill finds
-- those below it too; "3010/1040" finds who has one of them.
CREATE PROCEDURE dbo.RP_EM002 @branch nvarchar(8), @skill nvarchar(1000) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
CREATE TABLE #skills (Word nvarchar(50) COLLATE DATABASE_DEFAULT NOT NULL)
INSERT INTO #skills SELECT Word FROM dbo.WordsOf(@skill) -- without dots
SELECT B.BranchName, E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Name, RTRIM(E.Employee_ID) AS EmployeeKey,
  A.First_Date_Available AS Available, A.Weekly_Hour_Preference AS Hours, A.Wage_Required AS Wage,
  dbo.FMTPHONE(COALESCE(NULLIF(E.MobilePhone, ''), E.Phone)) AS Phone, E.City, K.Description AS Skill
FROM dbo.EmployeeMaster E
JOIN dbo.RPT_BRANCH B ON B.BranchKey = E.branch_id
LEFT JOIN dbo.EmployeeAvailability A ON A.Employee_ID = E.Employee_ID
LEFT JOIN dbo.IO_Skill K ON K.Code = (SELECT MIN(S.Skill_ID) FROM dbo.EmployeeSkill S
  WHERE S.EMPLOYEE_ID = E.Employee_ID AND (NOT EXISTS (SELECT * FROM #skills)
    OR EXISTS (SELECT * FROM #skills W WHERE REPLACE(S.Skill_ID, '.', '') LIKE W.Word + '%')))
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch) AND E.Status = '1' AND E.Assignment_Active_Count = 0
  AND NOT EXISTS (SELECT * FROM dbo.CareerJobs P WHERE P.Employee_ID = E.Employee_ID)
  AND (A.Last_Date_Available IS NULL OR DATEADD(day, 1, A.Last_Date_Available) > GETDATE())
  AND (K.Code IS NOT NULL OR NOT EXISTS (SELECT * FROM #skills))
ORDER BY B.BranchName, A.First_Date_Available, E.Last_Name, E.First_Name, E.Employee_ID
GO
