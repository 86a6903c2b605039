IF OBJECT_ID('dbo.HEALTHCARE_EVALUATE', 'P') IS NOT NULL DROP PROCEDURE dbo.HEALTHCARE_EVALUATE
GO
-- From the hours paid in the periods of the caller's #measured: who must be offered health coverage, and when. A period
-- that isn't over yet shows the trend (T), and what was found before it holds.
CREATE PROCEDURE dbo.HEALTHCARE_EVALUATE AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.EmployeeKey, P.tax_group, P.IsCombined, P.First, P.Last, R.Months, R.Stable, R.Class, R.Warning, R.Stability,
  P.Share * ISNULL(NULLIF(R.Needed, 0), 30 * (DATEDIFF(day, P.First, P.Last) + 1) / 7) AS Needed, SUM(E.Units) AS Hours
INTO #hours
FROM #measured P
OUTER APPLY (SELECT TOP 1 TRY_CONVERT(int, G.measurement_period) AS Months,
    TRY_CONVERT(int, G.stability_period) AS Stable, G.measurement_hours AS Needed,
    NULLIF(G.eligibility_warning_threshold, 0) AS Warning, G.default_aca_classification AS Class,
    ISNULL(P.Stability, DATEADD(day, 1 + G.administrative_period_ongoing, P.Last)) AS Stability
  FROM dbo.HEALTHCARE_TAX_GROUPS G
  WHERE G.tax_group = P.tax_group AND G.is_active = 1
  ORDER BY ABS(G.calendar_year - YEAR(P.Last))) R
JOIN dbo.PRHist H ON H.EmployeeKey = P.EmployeeKey AND H.VOIDDATETIME IS NULL
  AND (P.IsCombined = 1 OR H.PRTaxGroupKey = P.tax_group)
JOIN dbo.PRHistEarn E ON E.PRHistoryKey = H.PRHistoryKey AND E.WEEKENDING >= P.First AND E.WEEKENDING <= P.Last
JOIN dbo.CodePayBill C ON C.Code = E.EARNINGSKEY AND C.is_healthcare_hours = 1
GROUP BY P.EmployeeKey, P.tax_group, P.IsCombined, P.First, P.Last, P.Share, R.Months, R.Stable, R.Class, R.Warning,
  R.Stability, R.Needed
SELECT H.*,
  CASE
    WHEN H.Last >= GETDATE() OR DATEADD(month, H.Months, H.First) > DATEADD(day, 7, H.Last) THEN 'T'
    WHEN S.Stability_Period_Begin > H.Stability THEN 'P' -- a later one has been evaluated already
    ELSE 'C'
  END AS Period
INTO #found
FROM #hours H
LEFT JOIN dbo.HEALTHCARE_EMPLOYEE_SUMMARIES S ON S.employee_id = H.EmployeeKey AND S.tax_group = H.tax_group
  AND S.IsCombinedTaxGroups = H.IsCombined AND S.ACA_Report_Period = 'C'
BEGIN TRANSACTION
SELECT S.*
INTO #before
FROM dbo.HEALTHCARE_EMPLOYEE_SUMMARIES S
JOIN #found H ON H.EmployeeKey = S.employee_id AND H.tax_group = S.tax_group AND H.IsCombined = S.IsCombinedTaxGroups
WHERE S.ACA_Report_Period = 'C' AND H.Period = 'C' AND S.Stability_Period_Begin < H.Stability
DELETE S
FROM dbo.HEALTHCARE_EMPLOYEE_SUMMARIES S
JOIN #before B
  ON B.employee_id = S.employee_id AND B.tax_group = S.tax_group AND B.IsCombinedTaxGroups = S.IsCombinedTaxGroups
WHERE S.ACA_Report_Period = 'P'
UPDATE #before SET ACA_Report_Period = 'P'
INSERT INTO dbo.HEALTHCARE_EMPLOYEE_SUMMARIES SELECT * FROM #before
INSERT INTO dbo.HEALTHCARE_EMPLOYEE_SUMMARIES (employee_id, tax_group, IsCombinedTaxGroups, ACA_Report_Period)
SELECT EmployeeKey, tax_group, IsCombined, Period
FROM #found H
WHERE NOT EXISTS (SELECT * FROM dbo.HEALTHCARE_EMPLOYEE_SUMMARIES S WHERE S.employee_id = H.EmployeeKey
  AND S.tax_group = H.tax_group AND S.IsCombinedTaxGroups = H.IsCombined AND S.ACA_Report_Period = H.Period)
-- Class, hire date and periods come from the payroll master and the company's rules, or stay as they are.
UPDATE S
SET measurement_period_begin = H.First, measurement_period_end = H.Last,
  eligibility_status = CASE WHEN H.Hours >= H.Needed THEN 'E' WHEN H.Hours >= H.Warning THEN 'W' ELSE 'N' END,
  eligibility_hours = H.Hours,
  coverage_status =
    CASE
      WHEN EXISTS (SELECT * FROM dbo.PRHISTHEALTHCARE C
        JOIN dbo.PRHist P ON P.PRHistoryKey = C.payroll_id AND P.VOIDDATETIME IS NULL
        WHERE P.EmployeeKey = H.EmployeeKey
          AND C.WEEKENDING >= H.First
          AND C.WEEKENDING <= H.Last
          AND C.employee_amount > 0) THEN 'C'
      ELSE 'N'
    END,
  ACA_Classification = COALESCE(M.aca_classification, S.ACA_Classification, H.Class),
  aca_hire_date = COALESCE(M.HireDateAdjusted, M.HireDate, S.aca_hire_date),
  ACA_Admin_Status = CASE H.Period WHEN 'T' THEN '1' END, -- in measurement
  Admin_Period_Begin = CASE WHEN H.Stability IS NULL THEN S.Admin_Period_Begin ELSE DATEADD(day, 1, H.Last) END,
  Admin_Period_End = ISNULL(DATEADD(day, -1, H.Stability), S.Admin_Period_End),
  Stability_Period_Begin = ISNULL(H.Stability, S.Stability_Period_Begin),
  stability_period_end = ISNULL(DATEADD(day, -1, DATEADD(month, H.Stable, H.Stability)), S.stability_period_end),
  -- Of a trend, the day on which its evaluation is due.
  Last_ACA_Eval = CASE H.Period WHEN 'T' THEN DATEADD(month, H.Months, H.First) ELSE GETDATE() END,
  modify_timestamp = GETDATE()
FROM dbo.HEALTHCARE_EMPLOYEE_SUMMARIES S
JOIN #found H ON H.EmployeeKey = S.employee_id AND H.tax_group = S.tax_group AND H.IsCombined = S.IsCombinedTaxGroups
  AND H.Period = S.ACA_Report_Period
LEFT JOIN dbo.EmployeePRMaster M ON M.Employee_ID = S.employee_id
COMMIT TRANSACTION
GO
