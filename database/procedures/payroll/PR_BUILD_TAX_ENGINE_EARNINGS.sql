IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_EARNINGS', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_EARNINGS
GO
-- What the payroll run taxes, for the program's calculation: a row a timecard line, amounts in whole cents. SHELTER is
-- GROSS less the line's share of deductions before that tax. Lines of one Key are taxed together: those of a pay
-- period. Employees who have their check already are left out.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_EARNINGS AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT L.TimecardDetailKey, L.PRTaxGroupKey, L.EmployeeKey, L.StateWith, L.StateUC, L.LocalCode, P.Frequency,
  CONVERT(char(8), P.PaidWeek, 112) AS WeekEnding, CONVERT(char(8), P.LastDay, 112) AS Period, L.BranchKey,
  L.PayBillCode, L.PayUnits, L.DaysWorked, L.WCCode, CONVERT(bigint, L.Amount * 100) AS Cents,
  CASE WHEN M.IsMedicareGovt = 1 THEN 0 ELSE 1 END AS HasOASDI,
  L.TimecardKey, L.WeekEnding AS Week
INTO #line
FROM dbo.PR_RUN_LINE L
JOIN dbo.PR_WORK_BUILD_PERIOD P
  ON P.EmployeeKey = L.EmployeeKey AND P.PRTaxGroupKey = L.PRTaxGroupKey AND P.WeekEnding = L.WeekEnding
LEFT JOIN dbo.EmployeePRMaster M ON M.Employee_ID = L.EmployeeKey
WHERE NOT EXISTS (SELECT * FROM dbo.PR_WORK_BUILD_CHECK C
  WHERE C.EmployeeKey = L.EmployeeKey AND C.PRTaxGroupKey = L.PRTaxGroupKey)

SELECT W.TimecardDetailKey, SUM(W.Cents * K.IsPretaxOASDI) AS OASDI, SUM(W.Cents * K.IsPretaxMED) AS MED,
  SUM(W.Cents * K.IsPretaxFUTA) AS FUTA, SUM(W.Cents * K.IsPretaxSUI) AS SUI, SUM(W.Cents * K.IsPretaxSDI) AS SDI,
  SUM(W.Cents * K.IsPretaxSOP1) AS SOP1, SUM(W.Cents * K.IsPretaxSOP2) AS SOP2, SUM(W.Cents * K.IsPretaxSOP3) AS SOP3,
  SUM(W.Cents * K.IsPretaxFIT) AS FIT, SUM(W.Cents * K.IsPretaxSIT) AS SIT, SUM(W.Cents * K.IsPretaxCITY) AS CITY,
  SUM(W.Cents * K.IsPretaxCOUNTY) AS COUNTY, SUM(W.Cents * K.IsPretaxSCHOOL) AS SCHOOL,
  SUM(W.Cents * K.IsPretaxLO) AS LO
INTO #shelter
FROM (SELECT TimecardDetailKey, DeductionKey, CONVERT(bigint, Amount * 100) AS Cents FROM dbo.PR_WORK_BUILD_DEDUCTION) W
JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = W.DeductionKey
GROUP BY W.TimecardDetailKey
CREATE UNIQUE INDEX IX_shelter ON #shelter (TimecardDetailKey)

-- Workers' compensation: overtime bears it at the regular rate, unless the code's rate says otherwise. Fixed amounts
-- stand on the first line of a week, daily ones on that of a timecard. A bonus has no hours.
SELECT L.TimecardDetailKey,
  ROW_NUMBER() OVER (PARTITION BY L.EmployeeKey, L.PRTaxGroupKey, L.WCCode, L.Week,
    CASE R.Calculation WHEN 'D' THEN L.TimecardKey END ORDER BY L.TimecardDetailKey) AS Place
INTO #once
FROM #line L
JOIN dbo.WCCODE_RATE R ON R.WCCODE = L.WCCode AND R.PRTAXGROUPKEY = L.PRTaxGroupKey AND R.Calculation IN ('F', 'D')
JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode AND C.IsSubjectWC = 1
SELECT L.TimecardDetailKey, R.Calculation, R.PercentRate,
  CASE C.IsAmountOnly WHEN 0 THEN R.HoursAmount * L.PayUnits ELSE 0 END AS HoursAmount,
  CASE C.IsAmountOnly WHEN 0 THEN R.EmployeeAmount * L.PayUnits ELSE 0 END AS EmployeeAmount,
  CASE O.Place WHEN 1 THEN R.FixedAmount / ISNULL(NULLIF(R.FixedFrequency, 0), 52) ELSE 0 END AS FixedAmount,
  CASE O.Place WHEN 1 THEN R.DaysAmount * L.DaysWorked ELSE 0 END AS DaysAmount,
  CONVERT(bigint,
    ROUND(
      CASE
        WHEN C.CostingPercentPay > 100
          AND (C.EarningsType = 'OT' AND R.IsRiskOT = 0 OR C.EarningsType = 'DT' AND R.IsRiskDT = 0)
          THEN L.Cents * 100 / C.CostingPercentPay
        ELSE L.Cents
      END,
      0)) AS Cents
INTO #compensation
FROM #line L
JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode AND C.IsSubjectWC = 1
JOIN dbo.WCCODE_RATE R ON R.WCCODE = L.WCCode AND R.PRTAXGROUPKEY = L.PRTaxGroupKey
LEFT JOIN #once O ON O.TimecardDetailKey = L.TimecardDetailKey
CREATE UNIQUE INDEX IX_compensation ON #compensation (TimecardDetailKey)

SELECT L.PRTaxGroupKey + '*' + L.EmployeeKey + '*' + L.Period AS [Key], L.PRTaxGroupKey, L.EmployeeKey,
  L.StateWith AS EmployeeStateTax, L.StateUC AS UCState, ISNULL(L.LocalCode, '') AS EmployeeLocalTax, L.Frequency,
  L.WeekEnding, L.Period, L.TimecardDetailKey, ISNULL(L.BranchKey, '') AS BranchKey,
  CASE WHEN W.TimecardDetailKey IS NULL THEN '' ELSE L.WCCode END AS [WC-CODE],
  ISNULL(W.Cents, 0) AS [WC-GROSS],
  CONVERT(bigint,
    ROUND(
      CASE W.Calculation
        WHEN 'E' THEN W.Cents * W.PercentRate / 100
        WHEN 'H' THEN W.HoursAmount * 100
        WHEN 'F' THEN W.FixedAmount * 100
        WHEN 'D' THEN W.DaysAmount * 100
        ELSE 0
      END,
      0)) AS [WC-M-AMOUNT],
  CONVERT(bigint, ROUND(CASE W.Calculation WHEN 'H' THEN W.EmployeeAmount * 100 ELSE 0 END, 0)) AS [WC-E-AMOUNT],
  L.Cents * C.IsSubjectOASDI * L.HasOASDI AS [OASDI-GROSS],
  (L.Cents - ISNULL(S.OASDI, 0)) * C.IsSubjectOASDI * L.HasOASDI AS [OASDI-SHELTER],
  L.Cents * C.IsSubjectMED AS [MEDICARE-GROSS], (L.Cents - ISNULL(S.MED, 0)) * C.IsSubjectMED AS [MEDICARE-SHELTER],
  L.Cents * C.IsSubjectFUTA AS [FUTA-GROSS], (L.Cents - ISNULL(S.FUTA, 0)) * C.IsSubjectFUTA AS [FUTA-SHELTER],
  L.Cents * C.IsSubjectSUI AS [SUI-GROSS], (L.Cents - ISNULL(S.SUI, 0)) * C.IsSubjectSUI AS [SUI-SHELTER],
  L.Cents * C.IsSubjectSDI AS [SDI-GROSS], (L.Cents - ISNULL(S.SDI, 0)) * C.IsSubjectSDI AS [SDI-SHELTER],
  L.Cents * C.IsSubjectSOP1 AS [SOP1-GROSS], (L.Cents - ISNULL(S.SOP1, 0)) * C.IsSubjectSOP1 AS [SOP1-SHELTER],
  L.Cents * C.IsSubjectSOP2 AS [SOP2-GROSS], (L.Cents - ISNULL(S.SOP2, 0)) * C.IsSubjectSOP2 AS [SOP2-SHELTER],
  L.Cents * C.IsSubjectSOP3 AS [SOP3-GROSS], (L.Cents - ISNULL(S.SOP3, 0)) * C.IsSubjectSOP3 AS [SOP3-SHELTER],
  L.Cents * C.IsSubjectFIT AS [FIT-GROSS], (L.Cents - ISNULL(S.FIT, 0)) * C.IsSubjectFIT AS [FIT-SHELTER],
  L.Cents * C.IsSubjectSIT AS [SIT-GROSS], (L.Cents - ISNULL(S.SIT, 0)) * C.IsSubjectSIT AS [SIT-SHELTER],
  L.Cents * C.IsSubjectCITY AS [CITY-GROSS], (L.Cents - ISNULL(S.CITY, 0)) * C.IsSubjectCITY AS [CITY-SHELTER],
  L.Cents * C.IsSubjectCOUNTY AS [COUNTY-GROSS],
  (L.Cents - ISNULL(S.COUNTY, 0)) * C.IsSubjectCOUNTY AS [COUNTY-SHELTER],
  L.Cents * C.IsSubjectSCHOOL AS [SCHOOL-GROSS],
  (L.Cents - ISNULL(S.SCHOOL, 0)) * C.IsSubjectSCHOOL AS [SCHOOL-SHELTER], L.Cents * C.IsSubjectLO AS [LO-GROSS],
  (L.Cents - ISNULL(S.LO, 0)) * C.IsSubjectLO AS [LO-SHELTER]
FROM #line L
JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode
LEFT JOIN #shelter S ON S.TimecardDetailKey = L.TimecardDetailKey
LEFT JOIN #compensation W ON W.TimecardDetailKey = L.TimecardDetailKey
ORDER BY L.PRTaxGroupKey, L.EmployeeKey, [Key], L.TimecardDetailKey
GO
