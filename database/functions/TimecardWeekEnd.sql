IF OBJECT_ID('dbo.TimecardWeekEnd') IS NOT NULL DROP FUNCTION dbo.TimecardWeekEnd
GO
-- The day on which the agency's timecard week with this day ends.
CREATE FUNCTION dbo.TimecardWeekEnd (@day datetime) RETURNS datetime AS
BEGIN
  DECLARE @last int
  SET @last = ISNULL((SELECT CONVERT(int, ValueString)
                      FROM dbo.JexSysConfig
                      WHERE ConfigKey = 'TimecardManager\DayWeekending' AND ValueString LIKE '[1-7]'), 1)
  SET @day = CONVERT(date, @day)
  RETURN DATEADD(day, (@last - 1 - (DATEDIFF(day, '19000107', @day) + 7000) % 7 + 7) % 7, @day)
END
GO
