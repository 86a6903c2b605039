IF OBJECT_ID('dbo.PayPeriod') IS NOT NULL DROP FUNCTION dbo.PayPeriod
GO
-- The pay period in which a day lies, by how often people are paid. Two weeks are counted back from the last day of
-- any such period.
CREATE FUNCTION dbo.PayPeriod (@day datetime, @frequency nchar(1), @last datetime) RETURNS TABLE AS RETURN (
  SELECT CASE @frequency
      WHEN 'B' THEN DATEADD(day, -13, B.LastDay)
      WHEN 'S' THEN DATEADD(day, CASE WHEN DAY(@day) > 15 THEN 15 ELSE 0 END, M.FirstDay)
      WHEN 'M' THEN M.FirstDay
      WHEN 'Q' THEN DATEADD(quarter, DATEDIFF(quarter, 0, @day), 0)
      WHEN 'Y' THEN DATEADD(year, DATEDIFF(year, 0, @day), 0)
      ELSE DATEADD(day, -6, W.LastDay)
    END AS FirstDay,
    CASE @frequency
      WHEN 'B' THEN B.LastDay
      WHEN 'S' THEN CASE WHEN DAY(@day) > 15 THEN DATEADD(day, -1, DATEADD(month, 1, M.FirstDay))
        ELSE DATEADD(day, 14, M.FirstDay) END
      WHEN 'M' THEN DATEADD(day, -1, DATEADD(month, 1, M.FirstDay))
      WHEN 'Q' THEN DATEADD(day, -1, DATEADD(quarter, DATEDIFF(quarter, 0, @day) + 1, 0))
      WHEN 'Y' THEN DATEADD(day, -1, DATEADD(year, DATEDIFF(year, 0, @day) + 1, 0))
      ELSE W.LastDay
    END AS LastDay
  FROM (SELECT DATEADD(month, DATEDIFF(month, 0, @day), 0) AS FirstDay) M
  CROSS JOIN (SELECT dbo.TimecardWeekEnd(@day) AS LastDay) W
  CROSS JOIN (SELECT DATEADD(day, -(DATEDIFF(day, @day, @last) / 14) * 14, @last) AS LastDay) B
)
GO
