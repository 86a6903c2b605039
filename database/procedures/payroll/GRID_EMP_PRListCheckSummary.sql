IF OBJECT_ID('dbo.GRID_EMP_PRListCheckSummary', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_EMP_PRListCheckSummary
GO
-- All checks of an employee, the latest first.
CREATE PROCEDURE dbo.GRID_EMP_PRListCheckSummary @sort nvarchar(100) = '1 DESC', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CheckDate AS [Check Date],
  CASE WHEN ISNULL(CheckNumber, '') = '' THEN '(NOT ISSUED)' ELSE dbo.ShortCheckNumber(CheckNumber) END
    + CASE WHEN VOIDDATETIME IS NULL THEN '' ELSE ' VOID' END AS [Check Number],
  GROSS AS Gross, TAXFEDERAL AS [Federal Taxes], TAXSTATE AS [State Taxes], TAXLOCAL AS [Local Taxes],
  DEDUCTIONS AS Deductions, CheckAmount AS Net,
  CASE WHEN DirectDepositAmount > 0 THEN 'Yes' ELSE 'No' END AS [Direct Deposit],
  CASE WHEN PaycardAmount > 0 THEN 'Yes' ELSE 'No' END AS [Pay Card],
  PRTaxGroupKey AS Company, PRHistoryKey AS [History Key]
INTO #rows
FROM dbo.PRHist
WHERE EmployeeKey = @employee
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
