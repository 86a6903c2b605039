IF OBJECT_ID('dbo.ONBOARDING_GRID_SHOW_EMPLOYEES_ON_REQUEST', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ONBOARDING_GRID_SHOW_EMPLOYEES_ON_REQUEST
GO
-- Employees with an onboarding request in a status; '*': with any that isn't completed.
CREATE PROCEDURE dbo.ONBOARDING_GRID_SHOW_EMPLOYEES_ON_REQUEST @sort nvarchar(100) = '1', @status nvarchar(10) = '*' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS [Employee Name],
  R.last_status + ISNULL(' - ' + S.name, '') AS Status, R.last_status_datetime AS Since,
  CASE WHEN E.InternetSMTPEmail > '' THEN '0' ELSE '' END AS [Email ?],
  CASE WHEN E.MobilePhone > '' AND V.DomainName > '' THEN '0' ELSE '' END AS [Text ?],
  E.branch_id AS Branch, E.Phone, E.City, E.InternetSMTPEmail AS [Email Address],
  E.MobilePhone + '@' + V.DomainName AS [Text Address], E.Employee_ID AS [Employee ID]
INTO #rows
FROM dbo.ONBOARDING_REQUESTS R
JOIN dbo.EmployeeMaster E ON E.Employee_ID = R.EMPLOYEE_ID
LEFT JOIN dbo.ONBOARDING_STATUS_CODES S ON S.onboarding_status_id = R.last_status
LEFT JOIN dbo.CodeSMSCarrier V ON V.Code = E.SMSCarrier
WHERE R.last_status = @status OR (ISNULL(@status, '') IN ('', '*') AND ISNULL(R.last_status, '') <> '500')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
