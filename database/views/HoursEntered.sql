IF OBJECT_ID('dbo.HoursEntered', 'V') IS NOT NULL DROP VIEW dbo.HoursEntered
GO
-- The timecards with hours. While one has only a bonus, expenses or miles, that week's hours are still expected.
CREATE VIEW dbo.HoursEntered AS
SELECT TimecardKey, AssignmentKey, WeekEnding, dbo.TimecardPeriod(Frequency, AssignmentKey, WeekEnding) AS Period
FROM dbo.AIM_Timecard T
WHERE EXISTS (SELECT * FROM dbo.AIM_TimecardDetail D
  JOIN dbo.CodesOfHours P ON P.Code = D.PayBillCode
  WHERE D.TimecardKey = T.TimecardKey)
GO
