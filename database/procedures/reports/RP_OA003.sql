IF OBJECT_ID('dbo.RP_OA003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_OA003
GO
-- Assignments that ended in a time, by the reason.
CREATE PROCEDURE dbo.RP_OA003 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, C.Customer_Name AS Customer, E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Employee,
  RTRIM(A.Assignment_ID) AS AssignmentKey, ISNULL(O.Position_Title, J.Billing_Description) AS Position,
  A.Start_DateTime AS Starts,
  A.End_Estimate_Date AS Ends, A.End_Actual_Date AS Ended, A.RateRGPay AS Pay, A.RateRGBill AS Bill,
  A.Schedule_Weekly_Hours AS Hours, dbo.FMTPHONE(COALESCE(NULLIF(E.MobilePhone, ''), E.Phone)) AS Phone,
  ISNULL(R.Description, 'No reason entered') AS Reason, A.End_Actual_Comment AS Comment
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
JOIN dbo.RPT_BRANCH B ON B.BranchKey = O.branch_id
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
LEFT JOIN dbo.IO_TerminationCode R ON R.Code = A.End_Actual_Reason
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
WHERE (@branch = '(ALL)' OR B.BranchKey = @branch)
  AND A.End_Actual_Date >= @from
  AND A.End_Actual_Date < DATEADD(day, 1, @to)
ORDER BY Reason, A.End_Actual_Date, E.Last_Name, E.First_Name, A.Assignment_ID
GO
