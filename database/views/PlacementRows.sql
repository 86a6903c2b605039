IF OBJECT_ID('dbo.PlacementRows', 'V') IS NOT NULL DROP VIEW dbo.PlacementRows
GO
-- Assignments as the lists of customers and divisions show them.
CREATE VIEW dbo.PlacementRows AS
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, D.Division_Name AS Division,
  ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title],
  DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start,
  A.End_Estimate_Date AS [Estimated End], A.End_Actual_Date AS [End], A.RateRGPay AS [Pay Rate],
  A.RateRGBill AS [Bill Rate], CONVERT(int, A.IsBookedSoft) AS [Soft Booked], A.AssignmentNumber AS Number,
  A.Assignment_ID AS [Assignment ID], A.Customer_ID AS [Customer ID], A.Division_ID AS [Division ID]
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = A.Division_ID
GO
