IF OBJECT_ID('dbo.TIMECARD_DEDUCTION', 'P') IS NOT NULL DROP PROCEDURE dbo.TIMECARD_DEDUCTION
GO
-- What a single deduction of an employee begins with: his standing one's terms, else those of the deduction itself.
CREATE PROCEDURE dbo.TIMECARD_DEDUCTION @employee char(8), @taxGroup nvarchar(15), @deduction nvarchar(20) AS
SET NOCOUNT ON
SELECT TOP 1 Comment, Vendor, Reference, Amount, PercentOf, EmployerCost
FROM (SELECT 0 AS Place, ISNULL(Comment50, '') AS Comment, ISNULL(APVENDORKEY, '') AS Vendor,
    ISNULL(APREFERENCE, '') AS Reference, ISNULL(Level01Amount, 0) AS Amount, ISNULL(Level01Percent, 0) AS PercentOf,
    ISNULL(cost_monthly, 0) AS EmployerCost
  FROM dbo.PR_DEDUCTION_EMPLOYEE
  WHERE EMPLOYEEKEY = @employee AND PRTaxGroupKey = @taxGroup AND DeductionKey = @deduction
  UNION ALL
  SELECT 1, '', '', '', ISNULL(Level01Amount, 0), ISNULL(Level01Percent, 0), ISNULL(cost_monthly, 0)
  FROM dbo.PR_DEDUCTION
  WHERE DeductionKey = @deduction) T
ORDER BY Place
GO
