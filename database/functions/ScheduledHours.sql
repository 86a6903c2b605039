IF OBJECT_ID('dbo.ScheduledHours') IS NOT NULL DROP FUNCTION dbo.ScheduledHours
GO
-- How many hours somebody works from a day until another one, as the screens propose it: in whole weeks, at least one.
CREATE FUNCTION dbo.ScheduledHours (@weekly decimal(9,2), @start datetime, @end datetime) RETURNS int AS
BEGIN
  DECLARE @weeks int
  SET @weeks = ROUND(DATEDIFF(day, @start, @end) / 7.0, 0)
  RETURN @weekly * CASE WHEN @weeks < 1 THEN 1 ELSE @weeks END
END
GO
