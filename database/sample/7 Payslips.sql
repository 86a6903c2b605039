-- Hours of the coming week that the timesheet service has collected.
INSERT INTO dbo.ZozuDudidPayslip (TimecardKey, AssignmentKey, WeekEnding, PayBillCode, Units)
SELECT 'Z' + A.Assignment_ID, A.Assignment_ID, W.WeekEnding, 'HOUR', 30 + CONVERT(int, A.Assignment_ID) % 11
FROM dbo.OrderAssignment A CROSS JOIN (SELECT DATEADD(day, 7, MAX(WeekEnding)) AS WeekEnding FROM dbo.AIM_Timecard) W
WHERE A.Start_DateTime < W.WeekEnding AND ISNULL(A.End_Actual_Date, W.WeekEnding) >= W.WeekEnding AND CONVERT(int, A.Customer_ID) % 3 = 1
GO
