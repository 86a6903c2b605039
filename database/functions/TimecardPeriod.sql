IF OBJECT_ID('dbo.TimecardPeriod') IS NOT NULL DROP FUNCTION dbo.TimecardPeriod
GO
-- How long the time is whose hours a timecard has. Its frequency says how often the employee is paid: who is paid every
-- two weeks (B) may have a timecard for each of them all the same (W). Timecards for two weeks end every other week: if
-- the assignment has others that end in between, or has only begun, each is for a week. More than 40 regular hours are
-- those of two weeks all the same, and up to 8 were only forgotten.
CREATE FUNCTION dbo.TimecardPeriod (@frequency char(1), @assignment char(8), @week datetime) RETURNS char(1) AS
BEGIN
  IF ISNULL(@frequency, 'W') <> 'B' RETURN @frequency
  RETURN (SELECT
      CASE
        WHEN MAX(CASE Days WHEN 0 THEN Hours END) > 40 THEN 'B'
        WHEN MAX(CASE WHEN Days % 14 BETWEEN 4 AND 10 THEN Hours END) > 8 THEN 'W'
        WHEN EXISTS (SELECT * FROM dbo.OrderAssignment
          WHERE Assignment_ID = @assignment AND Start_DateTime >= DATEADD(day, -6, @week)) THEN 'W'
        ELSE 'B'
      END
    FROM (SELECT ABS(DATEDIFF(day, T.WeekEnding, @week)) AS Days, SUM(L.PayUnits) AS Hours
      FROM dbo.AIM_Timecard T
      JOIN dbo.AIM_TimecardDetail L ON L.TimecardKey = T.TimecardKey
      JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode AND C.EarningsType = 'RG'
      WHERE T.AssignmentKey = @assignment AND T.Frequency LIKE 'B%' AND ABS(DATEDIFF(day, T.WeekEnding, @week)) < 92
      GROUP BY T.TimecardKey, T.WeekEnding) H)
END
GO
