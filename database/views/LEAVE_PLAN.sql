IF OBJECT_ID('dbo.LEAVE_PLAN', 'V') IS NOT NULL DROP VIEW dbo.LEAVE_PLAN
GO
-- Vacation and sick plans. Leave that is taken has the plan's pay code, or else the agency's for that kind of leave.
CREATE VIEW dbo.LEAVE_PLAN AS
SELECT P.PlanType, P.Code, P.Inactive, P.CalcType, P.RateAmount, P.BalanceMax, P.YearlyMax, P.RolloverMax, P.IgnoreOT,
  P.IgnoreDT, P.Program_Days_Trigger, P.Program_Hours_Trigger,
  CASE WHEN P.PayoutPayCode > '' OR P.Code = 'NONE' THEN P.PayoutPayCode ELSE K.ValueString END AS PayoutPayCode
FROM (SELECT 'Vacation' AS PlanType, Code, Inactive, CalcType, RateAmount, BalanceMax, YearlyMax, RolloverMax, IgnoreOT,
    IgnoreDT, Program_Days_Trigger, Program_Hours_Trigger, PayoutPayCode
  FROM dbo.CodeVacation
  UNION ALL
  SELECT 'Sick', Code, Inactive, CalcType, RateAmount, BalanceMax, YearlyMax, RolloverMax, IgnoreOT, IgnoreDT,
    Program_Days_Trigger, Program_Hours_Trigger, PayoutPayCode
  FROM dbo.CodeSick) P
LEFT JOIN dbo.JexSysConfig K ON K.ConfigKey = 'TimeCardManager\PayCode\' + P.PlanType + 'Code'
GO
