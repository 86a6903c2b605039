IF OBJECT_ID('dbo.GRID_vwEmployeeOrderCareer', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeOrderCareer
GO
-- Career orders that an employee was placed with.
CREATE PROCEDURE dbo.GRID_vwEmployeeOrderCareer @sort nvarchar(100) = '3 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT M.Customer_Name AS Customer, O.Position_Title AS Position, C.StartDate AS Start, C.SalaryAccepted AS Salary,
  C.ActualFee AS Fee, O.User_Owner AS Owner, O.Order_ID AS [Order ID]
INTO #rows
FROM dbo.OrderCareer C
JOIN dbo.OrderMaster O ON O.Order_ID = C.Order_ID
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = O.Customer_ID
WHERE C.Employee_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
