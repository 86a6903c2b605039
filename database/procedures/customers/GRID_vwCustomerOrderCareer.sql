IF OBJECT_ID('dbo.GRID_vwCustomerOrderCareer', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerOrderCareer
GO
-- Career orders of a customer, the latest first.
CREATE PROCEDURE dbo.GRID_vwCustomerOrderCareer @sort nvarchar(100) = '3 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT O.Position_Title AS Position, D.Division_Name AS Division,
  DATEADD(day, DATEDIFF(day, 0, O.Start_DateTime), 0) AS Start, S.Description AS Status,
  RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Placed,
       O.Lower_SalaryRange AS [Salary From], O.Upper_SalaryRange AS [Salary To], O.User_Owner AS Owner,
       O.Order_ID AS [Order ID]
INTO #rows
FROM dbo.OrderMaster O
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.IO_OrderStatus S ON S.Code = O.Status
LEFT JOIN dbo.OrderCareer C ON C.Order_ID = O.Order_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = C.Employee_ID
WHERE O.Customer_ID = @customer AND O.OrderType = 'C'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
