IF OBJECT_ID('dbo.RP_EM004', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_EM004
GO
-- Employees by the date on which they were hired; who came back (an adjusted hire date) also by that one.
CREATE PROCEDURE dbo.RP_EM004 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.HireDate, E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Name, RTRIM(E.Employee_ID) AS EmployeeKey,
  B.BranchName, E.City, ISNULL(S.Description, E.Source) AS Source, P.I9VerifiedDate
FROM (SELECT Employee_ID, ISNULL(HireDate, dbo.HiredOn(Employee_ID)) AS HireDate, I9VerifiedDate -- few have none entered
  FROM dbo.EmployeePRMaster
  UNION ALL
  SELECT Employee_ID, HireDateAdjusted, I9VerifiedDate
  FROM dbo.EmployeePRMaster
  WHERE HireDateAdjusted > HireDate) P
JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.Employee_ID
JOIN dbo.RPT_BRANCH B ON B.BranchKey = E.branch_id
LEFT JOIN dbo.CodeSourceEmployee S ON S.Code = E.Source
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch) AND P.HireDate >= @from AND P.HireDate < DATEADD(day, 1, @to)
ORDER BY B.BranchName, P.HireDate, E.Last_Name, E.First_Name
GO
