IF OBJECT_ID('dbo.GRID_vwEmployeeAssignment', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeAssignment
GO
-- Assignments of an employee, the latest first.
CREATE PROCEDURE dbo.GRID_vwEmployeeAssignment @sort nvarchar(100) = '1 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT DATEADD(day, DATEDIFF(day, 0, A.Start_DateTime), 0) AS Start, C.Customer_Name AS Customer,
  D.Division_Name AS Division, ISNULL(O.Position_Title, J.Billing_Description) AS [Job Title],
  A.End_Estimate_Date AS [Estimated End],
  A.End_Actual_Date AS [End], T.Description AS Reason, A.RateRGPay AS [Pay Rate], A.RateRGBill AS [Bill Rate],
  CONVERT(int, A.IsBookedSoft) AS [Soft Booked],
  CASE WHEN A.DNSBCode > 0 THEN 1 ELSE 0 END AS DNSB,
  A.AssignmentNumber AS Number, A.Assignment_ID AS [Assignment ID]
INTO #rows
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = A.Division_ID
LEFT JOIN dbo.IO_TerminationCode T ON T.Code = A.End_Actual_Reason
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
WHERE A.Employee_ID = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
