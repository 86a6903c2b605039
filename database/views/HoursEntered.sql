IF OBJECT_ID('dbo.HoursEntered', 'V') IS NOT NULL DROP VIEW dbo.HoursEntered
GO
-- The timecards with hours. A bonus or expenses by themselves are none: that week's hours are still expected.
CREATE VIEW dbo.HoursEntered AS
SELECT TimecardKey, AssignmentKey, WeekEnding, Frequency
FROM dbo.AIM_Timecard T
WHERE EXISTS (SELECT * FROM dbo.AIM_TimecardDetail D
  JOIN dbo.CodePayBill P ON P.Code = D.PayBillCode AND P.IsAmountOnly = 0
  WHERE D.TimecardKey = T.TimecardKey)
GO
