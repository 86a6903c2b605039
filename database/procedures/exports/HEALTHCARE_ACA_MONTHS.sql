IF OBJECT_ID('dbo.HEALTHCARE_ACA_MONTHS', 'P') IS NOT NULL DROP PROCEDURE dbo.HEALTHCARE_ACA_MONTHS
GO
-- What the returns say of each person and month, in the caller's #month (EmployeeKey, Month): paid that month, and
-- covered when a deduction for health coverage was taken or the history tells so. Employees: E eligible, O also those
-- with an offer, A everybody who was paid.
CREATE PROCEDURE dbo.HEALTHCARE_ACA_MONTHS @year int, @group nvarchar(15), @employees char(1) AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO #month (EmployeeKey, Month, Hours, IsCovered, Share)
SELECT H.EmployeeKey, MONTH(H.CheckDate), SUM(E.Hours),
  MAX(CASE WHEN C.Amount > 0 THEN 1 ELSE 0 END),
  ISNULL(SUM(C.Amount), 0)
FROM dbo.PRHist H
JOIN (SELECT L.PRHistoryKey, SUM(L.Units * K.is_healthcare_hours) AS Hours
  FROM dbo.PRHistEarn L
  JOIN dbo.CodePayBill K ON K.Code = L.EARNINGSKEY
  GROUP BY L.PRHistoryKey) E ON E.PRHistoryKey = H.PRHistoryKey
LEFT JOIN (SELECT payroll_id, SUM(employee_amount) AS Amount FROM dbo.PRHISTHEALTHCARE GROUP BY payroll_id) C
  ON C.payroll_id = H.PRHistoryKey
WHERE H.CheckbookKey > ''
  AND H.VOIDDATETIME IS NULL
  AND YEAR(H.CheckDate) = @year
  AND @group IN ('', '(ALL)', '(CMB)', H.PRTaxGroupKey)
  AND (@employees = 'A'
    OR C.Amount > 0
    OR EXISTS (SELECT * FROM dbo.HEALTHCARE_EMPLOYEE_SUMMARIES S
      WHERE S.employee_id = H.EmployeeKey
        AND (S.eligibility_status = 'E' OR @employees = 'O' AND S.coverage_status <> 'N'))
    OR @employees = 'O'
      AND EXISTS (SELECT * FROM dbo.HEALTHCARE_EVENT V
        WHERE V.Employee_ID = H.EmployeeKey AND V.Offer <> '1H' AND YEAR(V.healthcare_date) <= @year))
GROUP BY H.EmployeeKey, MONTH(H.CheckDate)
UPDATE M
SET IsCovered = 1
FROM #month M
CROSS APPLY (SELECT TOP 1 V.IsCovered
  FROM dbo.HEALTHCARE_EVENT V
  WHERE V.Employee_ID = M.EmployeeKey
    AND V.IsCovered IS NOT NULL
    AND V.healthcare_date <= DATEFROMPARTS(@year, M.Month, 1)
    AND (@group IN ('', '(ALL)', '(CMB)') OR ISNULL(V.tax_group, '') IN ('', @group))
  ORDER BY V.healthcare_date DESC, V.History_ID DESC) C
WHERE C.IsCovered = 1
GO
