IF OBJECT_ID('dbo.PayPeriod') IS NOT NULL DROP FUNCTION dbo.PayPeriod
GO
-- The first and the last day of a pay period: of one or two weeks that end on a day (W, B), or of the half month,
-- month, quarter or year in which it lies (S, M, Q, Y).
CREATE FUNCTION dbo.PayPeriod (@frequency char(1), @day datetime) RETURNS TABLE AS RETURN (
SELECT P.FirstDay, DATEADD(day, -1, P.Next) AS LastDay
FROM (SELECT
    CASE @frequency
      WHEN 'Y' THEN DATEADD(year, DATEDIFF(year, 0, @day), 0)
      WHEN 'Q' THEN DATEADD(quarter, DATEDIFF(quarter, 0, @day), 0)
      WHEN 'M' THEN DATEADD(month, DATEDIFF(month, 0, @day), 0)
      WHEN 'S' THEN DATEADD(day, CASE WHEN DAY(@day) > 15 THEN 15 ELSE 0 END,
        DATEADD(month, DATEDIFF(month, 0, @day), 0))
      WHEN 'B' THEN DATEADD(day, -13, @day)
      ELSE DATEADD(day, -6, @day)
    END AS FirstDay,
    CASE
      WHEN @frequency = 'Y' THEN DATEADD(year, DATEDIFF(year, 0, @day) + 1, 0)
      WHEN @frequency = 'Q' THEN DATEADD(quarter, DATEDIFF(quarter, 0, @day) + 1, 0)
      WHEN @frequency = 'S' AND DAY(@day) < 16 THEN DATEADD(day, 15, DATEADD(month, DATEDIFF(month, 0, @day), 0))
      WHEN @frequency IN ('M', 'S') THEN DATEADD(month, DATEDIFF(month, 0, @day) + 1, 0)
      ELSE DATEADD(day, 1, @day)
    END AS Next) P
)
GO
