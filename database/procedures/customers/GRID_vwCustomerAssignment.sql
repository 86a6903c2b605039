IF OBJECT_ID('dbo.GRID_vwCustomerAssignment', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerAssignment
GO
-- Assignments at a customer, the latest first.
CREATE PROCEDURE dbo.GRID_vwCustomerAssignment @sort nvarchar(100) = '4 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, D.Division_Name AS Division,
  O.Position_Title AS [Job Title], DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start,
       A.End_Estimate_Date AS [Estimated End], A.End_Actual_Date AS [End], A.RateRGPay AS [Pay Rate],
       A.RateRGBill AS [Bill Rate], CONVERT(int, A.IsBookedSoft) AS [Soft Booked],
       A.AssignmentNumber AS Number, A.Assignment_ID AS [Assignment ID]
INTO #rows
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = A.Division_ID
WHERE A.Customer_ID = @customer
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
