IF OBJECT_ID('dbo.Withheld') IS NOT NULL DROP FUNCTION dbo.Withheld
GO
-- What checks have withheld of a deduction, without the advances that they brought back. IsDebt: of the employee's
-- present debt. A former one under the same code was paid for weeks that ended before the start date, or by checks that
-- were there already when the present one was entered (PR_DEDUCTION_EMPLOYEE.FormerCheckKey).
CREATE FUNCTION dbo.Withheld (@company nvarchar(15), @employee char(8), @deduction nvarchar(20), @begin datetime,
  @former int) RETURNS TABLE AS RETURN (
SELECT H.CheckDate, L.Amount, L.AMOUNTREQUIRED, L.ISARREARS,
  CASE
    WHEN ISNULL(L.WEEKENDING, H.CheckDate) < @begin
      OR @former >= CASE WHEN H.ORIGINALPRHISTORYKEY > 0 THEN H.ORIGINALPRHISTORYKEY ELSE H.PRHistoryKey END THEN 0
    ELSE 1
  END AS IsDebt
FROM dbo.PRHist H
JOIN dbo.PRHistDed L ON L.PRHistoryKey = H.PRHistoryKey AND L.DeductionKey = @deduction
WHERE H.EmployeeKey = @employee
  AND H.PRTaxGroupKey = @company
  AND H.VOIDDATETIME IS NULL
  AND NOT (L.ISARREARS = 1
    AND EXISTS (SELECT * FROM dbo.PR_CLAIM V WHERE V.ClaimKey = L.ClaimKey AND V.Origin = 'V'))
)
GO
