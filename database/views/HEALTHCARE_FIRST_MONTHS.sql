IF OBJECT_ID('dbo.HEALTHCARE_FIRST_MONTHS', 'V') IS NOT NULL DROP VIEW dbo.HEALTHCARE_FIRST_MONTHS
GO
-- The months, from First until before Next, in which a new employee needn't be offered health coverage yet (26 CFR
-- 54.4980H-1(a)(26)). Who is hired for full time has three whole ones, provided that an offer has come by then. All
-- others are measured for themselves first (MeasuredFrom, MeasuredTo). Who comes back after a short break isn't new.
CREATE VIEW dbo.HEALTHCARE_FIRST_MONTHS AS
SELECT M.Employee_ID, D.Hired, DATEFROMPARTS(YEAR(D.Hired), MONTH(D.Hired), 1) AS First,
  CASE
    WHEN P.MeasuredTo IS NOT NULL OR N.Next > GETDATE()
      OR EXISTS (SELECT * FROM dbo.HEALTHCARE_EVENT V
        WHERE V.Employee_ID = M.Employee_ID AND V.Offer <> '1H' AND V.healthcare_date BETWEEN D.Hired AND N.Next)
      THEN N.Next
    ELSE D.Hired -- the rest of a month is free in any case
  END AS Next,
  P.MeasuredFrom, P.MeasuredTo
FROM dbo.EmployeePRMaster M
JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.Employee_ID
LEFT JOIN dbo.CFG_BranchProfile B ON B.Branch_ID = E.branch_id
OUTER APPLY (SELECT TOP 1 *, TRY_CONVERT(int, G.measurement_period) AS Months
  FROM dbo.HEALTHCARE_TAX_GROUPS G
  WHERE G.is_active = 1 AND (G.tax_group = B.PRTaxGroupKey OR G.aca_tax_group_master = 1)
  ORDER BY G.aca_tax_group_master DESC, G.calendar_year DESC) R
CROSS APPLY (SELECT ISNULL(M.HireDateAdjusted, M.HireDate) AS Hired) D
CROSS APPLY (SELECT CASE DAY(D.Hired) WHEN 1 THEN D.Hired ELSE DATEADD(day, 1, EOMONTH(D.Hired)) END AS Whole) W
CROSS APPLY (SELECT CASE WHEN ISNULL(M.aca_classification, R.default_aca_classification) = '2' THEN NULL
    WHEN R.baseline_date = '2' THEN D.Hired ELSE W.Whole END AS Baseline) L
CROSS APPLY (SELECT CASE WHEN R.Months > 0 THEN L.Baseline END AS MeasuredFrom,
    CASE WHEN R.Months > 0 THEN DATEADD(day, -1, DATEADD(month, R.Months, L.Baseline)) END AS MeasuredTo) P
CROSS APPLY (SELECT DATEADD(day, 1, EOMONTH(DATEADD(day, ISNULL(R.administrative_period_new, 0), P.MeasuredTo))) AS Offered,
    DATEADD(month, 13, W.Whole) AS Latest) O
CROSS APPLY (SELECT CASE WHEN P.MeasuredTo IS NULL THEN DATEADD(month, 3, W.Whole)
    WHEN O.Offered < O.Latest THEN O.Offered ELSE O.Latest END AS Next) N
WHERE D.Hired IS NOT NULL
  AND NOT EXISTS (SELECT * FROM dbo.PRHist H
    JOIN dbo.PRHistEarn T ON T.PRHistoryKey = H.PRHistoryKey
    WHERE H.EmployeeKey = M.Employee_ID AND H.VOIDDATETIME IS NULL AND T.WEEKENDING < D.Hired
      AND T.WEEKENDING >= DATEADD(week, -ISNULL(R.break_in_service, 13), D.Hired))
GO
