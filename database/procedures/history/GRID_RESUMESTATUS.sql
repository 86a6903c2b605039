IF OBJECT_ID('dbo.GRID_RESUMESTATUS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_RESUMESTATUS
GO
-- Whose resumes were sent for an order, and what became of them.
CREATE PROCEDURE dbo.GRID_RESUMESTATUS @sort nvarchar(100) = '1 DESC', @context char(2) = 'OM',
  @record char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT R.CreateDatetime AS Sent, K.Description AS Status, RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee,
  RTRIM(C.First_Name) + ' ' + RTRIM(C.Last_Name) AS Contact, R.EMPLOYEEKEY AS [Employee ID],
  R.ContactKey AS [Contact ID], R.orderkey AS [Order ID], R.InternalID AS [Internal ID]
INTO #rows
FROM dbo.resumestatus R
LEFT JOIN dbo.CodeResumeStatus K ON K.Code = R.Status
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = R.EMPLOYEEKEY
LEFT JOIN dbo.ContactMaster C ON C.Contact_ID = R.ContactKey
WHERE R.orderkey = @record
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
