IF OBJECT_ID('dbo.CareerOrderRows', 'V') IS NOT NULL DROP VIEW dbo.CareerOrderRows
GO
-- Career orders as the lists of customers and divisions show them.
CREATE VIEW dbo.CareerOrderRows AS
SELECT O.Position_Title AS Position, D.Division_Name AS Division,
  DATEADD(day, DATEDIFF(day, 0, O.Start_DateTime), 0) AS Start, S.Description AS Status,
  RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Placed, O.Lower_SalaryRange AS [Salary From],
  O.Upper_SalaryRange AS [Salary To], O.User_Owner AS Owner, O.Order_ID AS [Order ID], O.Customer_ID AS [Customer ID],
  O.Division_ID AS [Division ID]
FROM dbo.OrderMaster O
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.IO_OrderStatus S ON S.Code = O.Status
LEFT JOIN dbo.OrderCareer C ON C.Order_ID = O.Order_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = C.Employee_ID
WHERE O.OrderType = 'C'
GO
