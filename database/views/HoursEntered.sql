IF OBJECT_ID('dbo.HoursEntered', 'V') IS NOT NULL DROP VIEW dbo.HoursEntered
GO
-- The timecards with hours. A bonus, expenses or miles, which aren't taxed, are none by themselves: that week's hours are
-- still expected.
CREATE VIEW dbo.HoursEntered AS
SELECT TimecardKey, AssignmentKey, WeekEnding, Frequency
FROM dbo.AIM_Timecard T
WHERE EXISTS (SELECT * FROM dbo.AIM_TimecardDetail D
  JOIN dbo.CodePayBill P ON P.Code = D.PayBillCode AND P.IsAmountOnly = 0
    AND (P.EarningsType IN ('RG', 'OT', 'DT') OR P.IsSubjectFIT = 1)
  WHERE D.TimecardKey = T.TimecardKey)
GO
