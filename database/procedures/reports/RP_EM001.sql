IF OBJECT_ID('dbo.RP_EM001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_EM001
GO
-- Employees with their addresses and telephones.
CREATE PROCEDURE dbo.RP_EM001 @branch nvarchar(8), @status nvarchar(10) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Name, RTRIM(E.Employee_ID) AS EmployeeKey,
  S.Description AS Status, dbo.FMTPHONE(COALESCE(NULLIF(E.MobilePhone, ''), E.Phone)) AS Phone,
  E.InternetSMTPEmail AS Email, E.City
FROM dbo.EmployeeMaster E
JOIN dbo.RPT_BRANCH B ON B.BranchKey = E.branch_id
LEFT JOIN dbo.IO_EmployeeStatus S ON S.Code = E.Status
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch) AND (@status = '(ALL)' OR E.Status = @status)
ORDER BY B.BranchName, E.Last_Name, E.First_Name, E.Employee_ID
GO
