IF OBJECT_ID('dbo.GRID_vwEmployeeCredential', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeCredential
GO
-- Credentials of an employee.
CREATE PROCEDURE dbo.GRID_vwEmployeeCredential @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(K.Description, C.Credential_ID) AS Credential, C.IssueDate AS [Issue Date],
  C.ExpirationDate AS [Expiration Date], CONVERT(int, C.RestrictAssignmentIfExpired) AS Restricts, C.Comment,
  C.Credential_ID AS [Credential Code]
INTO #rows
FROM dbo.EmployeeCredentials C
LEFT JOIN dbo.IO_Credential K ON K.Code = C.Credential_ID
WHERE C.Employee_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
