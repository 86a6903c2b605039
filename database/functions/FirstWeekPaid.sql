IF OBJECT_ID('dbo.FirstWeekPaid') IS NOT NULL DROP FUNCTION dbo.FirstWeekPaid
GO
-- The end of the first week that a timecard pays: one for two weeks or a month stands for all of them. Half a month has up
-- to 16 days, and each of its weeks belongs to it or to the half before.
CREATE FUNCTION dbo.FirstWeekPaid (@frequency char(1), @week datetime) RETURNS datetime AS
BEGIN
  RETURN DATEADD(day, CASE @frequency WHEN 'B' THEN -7 WHEN 'S' THEN -9 WHEN 'M' THEN -27 ELSE 0 END, @week)
END
GO
