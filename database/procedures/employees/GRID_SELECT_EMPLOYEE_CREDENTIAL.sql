IF OBJECT_ID('dbo.GRID_SELECT_EMPLOYEE_CREDENTIAL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_SELECT_EMPLOYEE_CREDENTIAL
GO
-- Credentials of an employee, to choose those that go into a resume.
CREATE PROCEDURE dbo.GRID_SELECT_EMPLOYEE_CREDENTIAL @sort nvarchar(100) = '3', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CONVERT(int, C.IncludeInAutoResume) AS [Select], C.Credential_ID AS [Credential Code],
  C.Credential_ID + ' - ' + ISNULL(K.Description, C.Credential_ID) AS Credential, C.IssueDate AS [Issue Date],
  C.ExpirationDate AS [Expiration Date]
INTO #rows
FROM dbo.EmployeeCredentials C
LEFT JOIN dbo.IO_Credential K ON K.Code = C.Credential_ID
WHERE C.Employee_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
