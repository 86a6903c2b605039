IF OBJECT_ID('dbo.RP_TC001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_TC001
GO
-- Assignments that ran in a week and have no hours for it. Any day stands for its week.
CREATE PROCEDURE dbo.RP_TC001 @week datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SET @week = dbo.TimecardWeekEnd(@week)
SELECT B.BranchName, C.Customer_Name AS Customer, E.Last_Name + ISNULL(', ' + E.First_Name, '') AS Employee,
  RTRIM(A.Assignment_ID) AS AssignmentKey, A.Start_DateTime AS Starts, A.End_Actual_Date AS Ended,
  A.Schedule_Weekly_Hours AS Hours, dbo.FMTPHONE(COALESCE(NULLIF(E.MobilePhone, ''), E.Phone)) AS Phone,
  @week AS WeekEnding
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
JOIN dbo.RPT_BRANCH B ON B.BranchKey = O.branch_id
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
JOIN dbo.CustomerMaster C ON C.Customer_ID = A.Customer_ID
WHERE A.IsBookedSoft = 0
  AND (@branch = '(ALL)' OR B.BranchKey = @branch)
  AND A.Start_DateTime < DATEADD(day, 1, @week)
  AND (A.End_Actual_Date IS NULL OR A.End_Actual_Date > DATEADD(day, -7, @week))
  AND dbo.HasWork(A.Assignment_ID, DATEADD(day, -6, @week), @week) = 1
  AND NOT EXISTS (SELECT * FROM dbo.HoursEntered T
    WHERE T.AssignmentKey = A.Assignment_ID
      AND dbo.PaysPeriod(T.Period, T.WeekEnding, 'W', DATEADD(day, -6, @week), @week) = 1)
ORDER BY B.BranchName, C.Customer_Name, E.Last_Name, E.First_Name, A.Assignment_ID
GO
