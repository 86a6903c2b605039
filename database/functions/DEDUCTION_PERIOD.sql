IF OBJECT_ID('dbo.DEDUCTION_PERIOD') IS NOT NULL DROP FUNCTION dbo.DEDUCTION_PERIOD
GO
-- The period for which a deduction was opened: the days after After, up to UpTo. One or two weeks end on the opened day;
-- months, their halves, quarters and years are those of the calendar.
CREATE FUNCTION dbo.DEDUCTION_PERIOD (@frequency char(1), @week datetime) RETURNS TABLE AS RETURN (
SELECT DATEADD(day, -1, P.First) AS After, DATEADD(day, -1, P.Next) AS UpTo
FROM (SELECT
    CASE @frequency
      WHEN 'Y' THEN DATEADD(year, DATEDIFF(year, 0, @week), 0)
      WHEN 'Q' THEN DATEADD(quarter, DATEDIFF(quarter, 0, @week), 0)
      WHEN 'M' THEN DATEADD(month, DATEDIFF(month, 0, @week), 0)
      WHEN 'S' THEN DATEADD(day, CASE WHEN DAY(@week) > 15 THEN 15 ELSE 0 END,
        DATEADD(month, DATEDIFF(month, 0, @week), 0))
      WHEN 'B' THEN DATEADD(day, -13, @week)
      ELSE DATEADD(day, -6, @week)
    END AS First,
    CASE
      WHEN @frequency = 'Y' THEN DATEADD(year, DATEDIFF(year, 0, @week) + 1, 0)
      WHEN @frequency = 'Q' THEN DATEADD(quarter, DATEDIFF(quarter, 0, @week) + 1, 0)
      WHEN @frequency = 'S' AND DAY(@week) < 16 THEN DATEADD(day, 15, DATEADD(month, DATEDIFF(month, 0, @week), 0))
      WHEN @frequency IN ('M', 'S') THEN DATEADD(month, DATEDIFF(month, 0, @week) + 1, 0)
      ELSE DATEADD(day, 1, @week)
    END AS Next) P
)
GO
