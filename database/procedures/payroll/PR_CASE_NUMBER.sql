IF OBJECT_ID('dbo.PR_CASE_NUMBER', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_CASE_NUMBER
GO
-- What checks of the last month, and those before, have withheld from an employee for a payee under a case number: its
-- Amount, and since which Day. If that was wrong, @number takes its place: nobody can credit money that is sent with it.
CREATE PROCEDURE dbo.PR_CASE_NUMBER @employee char(8), @group nvarchar(15), @deduction nvarchar(20), @vendor char(8),
  @former nvarchar(30), @number nvarchar(30) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.DeductionItemKey, CASE WHEN H.VOIDDATETIME IS NULL THEN D.Amount ELSE 0 END AS Amount, H.CheckDate
INTO #withheld
FROM dbo.PRHist H
JOIN dbo.PRHistDed D ON D.PRHistoryKey = H.PRHistoryKey
WHERE H.EmployeeKey = @employee AND H.PRTaxGroupKey = @group AND D.DeductionKey = @deduction
  AND D.APVENDORKEY = @vendor AND D.APREFERENCE = @former AND dbo.MayEditPay(@employee) = 1
IF @number IS NULL
  SELECT SUM(Amount) AS Amount, MIN(CheckDate) AS Day
  FROM #withheld
  HAVING MAX(CheckDate) > DATEADD(day, -31, GETDATE()) AND SUM(Amount) > 0
ELSE
  UPDATE dbo.PRHistDed
  SET APREFERENCE = @number
  WHERE DeductionItemKey IN (SELECT DeductionItemKey FROM #withheld)
GO
