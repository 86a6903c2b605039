IF OBJECT_ID('dbo.RP_OA002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_OA002
GO
-- Assignments that are expected to end in a time: who needs a new one.
CREATE PROCEDURE dbo.RP_OA002 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, C.Customer_Name AS Customer, E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Employee,
  RTRIM(A.Assignment_ID) AS AssignmentKey, ISNULL(O.Position_Title, J.Billing_Description) AS Position,
  A.Start_DateTime AS Starts,
  A.End_Estimate_Date AS Ends, A.End_Actual_Date AS Ended, A.RateRGPay AS Pay, A.RateRGBill AS Bill,
  A.Schedule_Weekly_Hours AS Hours, dbo.FMTPHONE(COALESCE(NULLIF(E.MobilePhone, ''), E.Phone)) AS Phone
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
JOIN dbo.RPT_BRANCH B ON B.BranchKey = O.branch_id
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
WHERE A.IsBookedSoft = 0
  AND (@branch = '(ALL)' OR B.BranchKey = @branch)
  AND A.End_Actual_Date IS NULL
  AND A.End_Estimate_Date >= @from
  AND A.End_Estimate_Date < DATEADD(day, 1, @to)
ORDER BY A.End_Estimate_Date, E.Last_Name, E.First_Name, A.Assignment_ID
GO
