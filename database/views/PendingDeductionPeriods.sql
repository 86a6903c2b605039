IF OBJECT_ID('dbo.PendingDeductionPeriods', 'V') IS NOT NULL DROP VIEW dbo.PendingDeductionPeriods
GO
-- The pay periods that waiting deductions are for. One whose amount a clerk has changed for once (frequency N) keeps the
-- period of the employee's standing deduction. The others aren't due (IsDue) once that has ended, or every check takes it.
CREATE VIEW dbo.PendingDeductionPeriods AS
SELECT P.RowKey, F.Frequency, X.FirstDay, X.LastDay,
  CASE
    WHEN P.Frequency = 'N' THEN 1
    WHEN S.IsActive = 1 AND S.Frequency <> 'A' AND P.Weekending < DATEADD(day, 1, ISNULL(S.DateEnd, P.Weekending)) THEN 1
    ELSE 0
  END AS IsDue
FROM dbo.PR_DEDUCTION_EMPLOYEE_PENDING P
LEFT JOIN dbo.PR_DEDUCTION_EMPLOYEE S
  ON S.EmployeeKey = P.EmployeeKey AND S.PRTaxGroupKey = P.PRTaxGroupKey AND S.DeductionKey = P.DeductionKey
CROSS APPLY (SELECT LEFT(ISNULL(NULLIF(P.Frequency, 'N'), ISNULL(S.Frequency, 'W')), 1) AS Frequency) F
CROSS APPLY dbo.PayPeriod(F.Frequency, P.Weekending) X
GO
