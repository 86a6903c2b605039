IF OBJECT_ID('dbo.PaysPeriod') IS NOT NULL DROP FUNCTION dbo.PaysPeriod
GO
-- Whether a timecard of some frequency pays hours of a pay period (dbo.PayPeriod).
CREATE FUNCTION dbo.PaysPeriod (@frequency char(1), @week datetime, @period char(1), @firstDay datetime,
  @lastDay datetime) RETURNS bit AS
BEGIN
  DECLARE @from datetime
  SET @from = dbo.FirstWeekPaid(@frequency, @week)
  IF @frequency = 'W' AND @period = 'W'
  BEGIN
    SET @week = dbo.MiddleOfWeek(@week)
    SET @from = @week
  END
  RETURN CASE WHEN @week >= @firstDay AND @from <= @lastDay THEN 1 ELSE 0 END
END
GO
