IF OBJECT_ID('dbo.RP_OA001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_OA001
GO
-- Who works today, and where. @customer: one customer, or none for all.
CREATE PROCEDURE dbo.RP_OA001 @branch nvarchar(8), @customer char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, C.Customer_Name AS Customer, E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Employee,
  RTRIM(A.Assignment_ID) AS AssignmentKey, ISNULL(O.Position_Title, J.Billing_Description) AS Position,
  A.Start_DateTime AS Starts,
  A.End_Estimate_Date AS Ends, A.End_Actual_Date AS Ended, A.RateRGPay AS Pay, A.RateRGBill AS Bill,
  A.Schedule_Weekly_Hours AS Hours, dbo.FMTPHONE(COALESCE(NULLIF(E.MobilePhone, ''), E.Phone)) AS Phone,
  RTRIM(C.Customer_ID) AS CustomerKey
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
JOIN dbo.RPT_BRANCH B ON B.BranchKey = O.branch_id
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
WHERE A.IsBookedSoft = 0
  AND (@branch = '(ALL)' OR B.BranchKey = @branch)
  AND A.End_Actual_Date IS NULL
  AND DATEDIFF(day, A.Start_DateTime, GETDATE()) >= 0
  AND (ISNULL(@customer, '') = '' OR A.Customer_ID = @customer)
ORDER BY B.BranchName, C.Customer_Name, C.Customer_ID, E.Last_Name, E.First_Name, A.Assignment_ID
GO
