IF OBJECT_ID('dbo.GRID_OrderSubmittal', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_OrderSubmittal
GO
-- Candidates who were sent to the customer of an order.
CREATE PROCEDURE dbo.GRID_OrderSubmittal @sort nvarchar(100) = '1', @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Name, K.Description AS Status, R.CreateDatetime AS Sent,
  R.CreateUser AS [By], E.Phone, R.EMPLOYEEKEY AS [Employee ID]
INTO #rows
FROM dbo.resumestatus R
JOIN dbo.EmployeeMaster E ON E.Employee_ID = R.EMPLOYEEKEY
LEFT JOIN dbo.CodeResumeStatus K ON K.Code = R.Status
WHERE R.orderkey = @order
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
