IF OBJECT_ID('dbo.RP_EM003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_EM003
GO
-- Credentials of active employees that expire in a time.
CREATE PROCEDURE dbo.RP_EM003 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT C.ExpirationDate, E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Name, RTRIM(E.Employee_ID) AS EmployeeKey,
  ISNULL(K.Description, C.Credential_ID) AS Credential,
  dbo.FMTPHONE(COALESCE(NULLIF(E.MobilePhone, ''), E.Phone)) AS Phone,
  B.BranchName, E.Assignment_Active_Count AS Assignments
FROM dbo.EmployeeCredentials C
JOIN dbo.EmployeeMaster E ON E.Employee_ID = C.Employee_ID
JOIN dbo.RPT_BRANCH B ON B.BranchKey = E.branch_id
LEFT JOIN dbo.IO_Credential K ON K.Code = C.Credential_ID
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch) AND E.Status = '1'
  AND C.ExpirationDate >= @from AND C.ExpirationDate < DATEADD(day, 1, @to)
ORDER BY C.ExpirationDate, E.Last_Name, E.First_Name, C.Credential_ID
GO
