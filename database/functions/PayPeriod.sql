IF OBJECT_ID('dbo.PayPeriod') IS NOT NULL DROP FUNCTION dbo.PayPeriod
GO
-- The pay period in which a day lies, by how often people are paid. Weeks end on the agency's day; two weeks are
-- counted back from the last day of any such period.
CREATE FUNCTION dbo.PayPeriod (@day datetime, @frequency nchar(1), @last datetime) RETURNS TABLE AS RETURN (
  SELECT DATEADD(day, 1, P.After) AS FirstDay, P.UpTo AS LastDay
  FROM dbo.DEDUCTION_PERIOD(@frequency,
    CASE @frequency
      WHEN 'W' THEN dbo.TimecardWeekEnd(@day)
      WHEN 'B' THEN DATEADD(day, -(DATEDIFF(day, @day, @last) / 14) * 14, @last)
      ELSE @day
    END) P
)
GO
