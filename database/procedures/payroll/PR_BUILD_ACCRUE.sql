IF OBJECT_ID('dbo.PR_BUILD_ACCRUE', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_ACCRUE
GO
-- Books the leave that the checks in the caller's #check (PRHistoryKey) use, and with @earns also what they earn, in the
-- week and branch where it was worked. Until a plan's waiting time is over leave counts as unearned; then all of it
-- becomes earned. Balances and years end at the plan's maximum. An inactive plan gives nothing more; what is taken of it
-- still counts. An hour earns a part of an hour: a rate from 1 on is meant in percent. An amount is earned by checks
-- that pay hours, not by a bonus.
CREATE PROCEDURE dbo.PR_BUILD_ACCRUE @earns bit AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT PlanType, Code, CalcType, Inactive, CONVERT(decimal(12,7), RateAmount) AS RateAmount, BalanceMax, YearlyMax,
  IgnoreOT, IgnoreDT, Program_Days_Trigger, Program_Hours_Trigger, PayoutPayCode
INTO #plan
FROM dbo.LEAVE_PLAN
UPDATE #plan SET RateAmount = CASE WHEN Inactive = 1 OR @earns = 0 THEN 0 ELSE RateAmount / 100 END
WHERE Inactive = 1 OR @earns = 0 OR CalcType = 'P' AND RateAmount >= 1

SELECT H.PRHistoryKey, H.EmployeeKey, H.PRTaxGroupKey, H.CheckDate, E.BranchKey, P.PlanType, P.Code, P.BalanceMax,
  P.YearlyMax, P.Program_Days_Trigger, P.Program_Hours_Trigger, ISNULL(M.HireDateAdjusted, M.HireDate) AS HireDate,
  SUM(
    CASE
      WHEN E.EARNINGSTYPE = 'RG' OR E.EARNINGSTYPE = 'OT' AND P.IgnoreOT = 0 OR E.EARNINGSTYPE = 'DT' AND P.IgnoreDT = 0
        THEN E.Units
      ELSE 0
    END) AS Hours,
  SUM(CASE E.EARNINGSKEY WHEN P.PayoutPayCode THEN E.Units ELSE 0 END) AS Used, SUM(ISNULL(L.Hours, 0)) AS AllHours,
  MAX(P.CalcType) AS CalcType, MAX(CASE C.Code WHEN 'NONE' THEN 0 ELSE P.RateAmount END) AS RateAmount,
  E.WEEKENDING AS WeekEnding,
  ROW_NUMBER() OVER (PARTITION BY H.PRHistoryKey, P.PlanType ORDER BY SUM(E.Amount) DESC) AS Place
INTO #work
FROM #check X
JOIN dbo.PRHist H ON H.PRHistoryKey = X.PRHistoryKey
JOIN dbo.PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey AND (E.TCDetailKey > 0 OR @earns = 0)
JOIN dbo.EmployeePRMaster M ON M.Employee_ID = H.EmployeeKey
CROSS APPLY dbo.PAY_LINE(E.EARNINGSKEY, E.Units) L
CROSS APPLY (SELECT 'Vacation' AS PlanType, M.VacationPlan AS Code UNION ALL SELECT 'Sick', M.SickPlan) C
-- Who has no plan any more uses up what is left of the former one.
JOIN #plan P ON P.PlanType = C.PlanType AND P.Code = ISNULL((SELECT TOP 1 V.PLANCODE
  FROM dbo.PRVACSIC V
  WHERE C.Code = 'NONE' AND V.EMPLOYEEKEY = H.EmployeeKey AND V.PLANTYPE = C.PlanType
  GROUP BY V.PLANCODE
  ORDER BY SUM(V.EARNEDAMOUNT) DESC), C.Code)
GROUP BY H.PRHistoryKey, H.EmployeeKey, H.PRTaxGroupKey, H.CheckDate, E.WEEKENDING, E.BranchKey, P.PlanType, P.Code,
  P.BalanceMax, P.YearlyMax, P.Program_Days_Trigger, P.Program_Hours_Trigger, ISNULL(M.HireDateAdjusted, M.HireDate)
UPDATE W -- who has no hire date waits from the first paycheck on
SET HireDate = (SELECT MIN(H.CheckDate) FROM dbo.PRHist H
  WHERE H.EmployeeKey = W.EmployeeKey AND H.VOIDDATETIME IS NULL)
FROM #work W
WHERE W.HireDate IS NULL

SELECT W.*, B.Balance, B.Unearned, B.Yearly,
  ROUND(
    CASE
      WHEN W.CalcType = 'P' THEN W.Hours * W.RateAmount
      WHEN W.Place = 1 AND SUM(W.AllHours) OVER (PARTITION BY W.PRHistoryKey, W.PlanType) > 0 THEN W.RateAmount
      ELSE 0
    END,
    4) AS Earned,
  CASE
    WHEN DATEDIFF(day, W.HireDate, W.CheckDate) < W.Program_Days_Trigger
      OR W.Program_Hours_Trigger > 0
        AND ISNULL((SELECT SUM(L.Units) FROM dbo.PRHist X
            JOIN dbo.PRHistEarn L ON L.PRHistoryKey = X.PRHistoryKey
            WHERE X.EmployeeKey = W.EmployeeKey AND X.VOIDDATETIME IS NULL AND L.EARNINGSTYPE IN ('RG', 'OT', 'DT')),
          0) < W.Program_Hours_Trigger THEN 1
    ELSE 0
  END AS IsWaiting
INTO #leave
FROM #work W
CROSS APPLY (SELECT ISNULL(SUM(L.Amount), 0) AS Balance, ISNULL(SUM(L.UNEARNEDAMOUNT), 0) AS Unearned,
    ISNULL(SUM(CASE WHEN L.IsOfYear = 1 THEN L.Amount ELSE 0 END), 0) AS Yearly
  FROM (SELECT V.EARNEDAMOUNT + V.UNEARNEDAMOUNT AS Amount, V.UNEARNEDAMOUNT,
      CASE WHEN V.SOURCE = 'PAYROLL' AND YEAR(V.EARNINGSDATE) = YEAR(W.WeekEnding) AND C.VOIDDATETIME IS NULL THEN 1
        ELSE 0 END AS IsOfYear
    FROM dbo.PRVACSIC V
    LEFT JOIN dbo.PRHist C ON C.PRHistoryKey = V.PRHISTORYKEY
    WHERE V.EMPLOYEEKEY = W.EmployeeKey
      AND V.PRTAXGROUPKEY = W.PRTaxGroupKey
      AND V.PLANTYPE = W.PlanType
      AND V.PLANCODE = W.Code) L) B
-- The weeks and branches of a check share what the balance and the year still take.
SELECT PRHistoryKey, PlanType, Place,
  SUM(Earned) OVER (PARTITION BY PRHistoryKey, PlanType ORDER BY Place ROWS UNBOUNDED PRECEDING) - Earned AS Before,
  CASE WHEN BalanceMax > 0 THEN BalanceMax - Balance + SUM(Used) OVER (PARTITION BY PRHistoryKey, PlanType)
    END AS OfBalance,
  CASE WHEN YearlyMax > 0 THEN YearlyMax - Yearly END AS OfYear
INTO #room
FROM #leave
UPDATE L SET Earned = CASE WHEN R.Room > R.Before THEN R.Room - R.Before ELSE 0 END
FROM #leave L
JOIN (SELECT *, CASE WHEN OfYear < OfBalance OR OfBalance IS NULL THEN OfYear ELSE OfBalance END AS Room FROM #room) R
  ON R.PRHistoryKey = L.PRHistoryKey AND R.PlanType = L.PlanType AND R.Place = L.Place
WHERE L.Earned > 0 AND R.Before + L.Earned > R.Room

INSERT INTO dbo.PRVACSIC (EMPLOYEEKEY, PRTAXGROUPKEY, BRANCHKEY, PLANTYPE, PLANCODE, SOURCE, EARNEDAMOUNT,
  UNEARNEDAMOUNT, PRHISTORYKEY, EARNINGSDATE, ENTRYDATE, COMMENT)
SELECT L.EmployeeKey, L.PRTaxGroupKey, L.BranchKey, L.PlanType, L.Code, X.Source, X.Earned, X.Unearned, L.PRHistoryKey,
  L.WeekEnding, GETDATE(), X.Comment
FROM #leave L
CROSS APPLY (SELECT 'PAYROLL' AS Source, CASE L.IsWaiting WHEN 1 THEN 0 ELSE L.Earned END AS Earned,
  CASE L.IsWaiting WHEN 1 THEN L.Earned ELSE 0 END AS Unearned, 'Earned' AS Comment
  UNION ALL SELECT 'USED', -L.Used, 0, 'Taken'
  UNION ALL SELECT 'VESTED', CASE WHEN L.IsWaiting = 0 AND L.Place = 1 THEN L.Unearned ELSE 0 END,
    CASE WHEN L.IsWaiting = 0 AND L.Place = 1 THEN -L.Unearned ELSE 0 END, 'Waiting period completed') X
WHERE X.Earned <> 0 OR X.Unearned <> 0
SELECT EmployeeKey AS EMPLOYEEKEY, PRTaxGroupKey AS PRTAXGROUPKEY, PlanType AS PLANTYPE, Code AS PLANCODE,
  WeekEnding AS EARNINGSDATE, CONVERT(datetime, NULL) AS Day
INTO #lapse
FROM #leave
EXEC dbo.LEAVE_LAPSE
GO
