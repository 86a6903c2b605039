-- Hours of the coming week that employees have entered on the web portal; some supervisors haven't approved them yet.
INSERT INTO dbo.WebTimecard (BranchKey, CustomerKey, WeekEnding, AssignmentKey, PayBillCode, Units, Status)
SELECT O.branch_id, A.Customer_ID, W.WeekEnding, A.Assignment_ID, 'HOUR', 32 + CONVERT(int, A.Assignment_ID) % 9, CASE CONVERT(int, A.Customer_ID) % 4 WHEN 1 THEN 'P' WHEN 2 THEN '0' ELSE 'A' END
FROM dbo.OrderAssignment A JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
CROSS JOIN (SELECT DATEADD(day, 7, MAX(WeekEnding)) AS WeekEnding FROM dbo.AIM_Timecard) W
WHERE A.Start_DateTime < W.WeekEnding AND ISNULL(A.End_Actual_Date, W.WeekEnding) >= W.WeekEnding AND CONVERT(int, A.Customer_ID) % 3 = 0
GO
