IF OBJECT_ID('dbo.TimecardPeriod') IS NOT NULL DROP FUNCTION dbo.TimecardPeriod
GO
-- How long the time is whose hours a timecard has. Its frequency says how often the employee is paid: who is paid every
-- two weeks (B) may have a timecard for each of them all the same (W). Then there is another one beside it, or there
-- were two for the weeks before these, or the assignment has only begun. More than 40 regular hours are those of two
-- weeks, and a timecard with less than a quarter of these hours only adds some that were forgotten.
CREATE FUNCTION dbo.TimecardPeriod (@frequency char(1), @assignment char(8), @week datetime) RETURNS char(1) AS
BEGIN
  IF ISNULL(@frequency, 'W') <> 'B' RETURN @frequency
  IF EXISTS (SELECT * FROM dbo.OrderAssignment
    WHERE Assignment_ID = @assignment AND Start_DateTime >= DATEADD(day, -6, @week)) RETURN 'W'
  RETURN (SELECT
      CASE
        WHEN MAX(Own) > 40 THEN 'B'
        WHEN MAX(Other) >= DATEADD(day, -7, @week) OR COUNT(DISTINCT Other) = 2 THEN 'W'
        ELSE 'B'
      END
    FROM (SELECT Own, CASE WHEN WeekEnding <> @week AND Hours > 0 AND Hours >= Own / 4 THEN WeekEnding END AS Other
      FROM (SELECT T.WeekEnding, SUM(L.PayUnits) AS Hours,
          MAX(CASE T.WeekEnding WHEN @week THEN SUM(L.PayUnits) END) OVER () AS Own
        FROM dbo.AIM_Timecard T
        JOIN dbo.AIM_TimecardDetail L ON L.TimecardKey = T.TimecardKey
        JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode AND C.EarningsType = 'RG'
        WHERE T.AssignmentKey = @assignment AND T.Frequency LIKE 'B%'
          AND T.WeekEnding >= DATEADD(day, -21, @week) AND T.WeekEnding <= DATEADD(day, 7, @week)
        GROUP BY T.TimecardKey, T.WeekEnding) H) N)
END
GO
