IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_PRMASTER', 'P') IS NOT NULL
  DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRMASTER
GO
-- Federal withholding certificates of the employees whom this connection pays. Who has handed in none counts as single.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRMASTER AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Employee_ID AS EmployeeKey, ISNULL(NULLIF(FedFilingStatus, ''), 'S') AS Filing,
  ISNULL(FedExemptions, 0) AS Exemptions,
  CONVERT(bigint,
    ISNULL(CASE W42020_FederalTaxMethod WHEN 1 THEN W42020_AdditionalWithholdingAmount ELSE FedAdditionalWith END, 0)
      * 100) AS AdditionalAmount,
  ISNULL(NULLIF(EICFilingStatus, ''), 'NONE') AS EICFiling, ISNULL(W42020_FederalTaxMethod, 0) AS W42020TaxMethod,
  ISNULL(NULLIF(W42020_FedFilingStatus, ''), '2020S') AS W42020FilingStatus,
  CONVERT(int, W42020_MultipleJobs) AS W42020MultipleJobs,
  ISNULL(W42020_NumberOfChildren, 0) * 100 AS W42020NumberOfChildren,
  ISNULL(W42020_NumberOfDependents, 0) * 100 AS W42020NumberOfDependents,
  ISNULL(W42020_OtherIncomeAmount, 0) * 100 AS W42020OtherIncomeAmount,
  ISNULL(W42020_DeductionAmount, 0) * 100 AS W42020DeductionAmount,
  CONVERT(bigint, ISNULL(W42020_AdditionalWithholdingAmount, 0) * 100) AS W42020AdditionalWithholdingAmount
FROM dbo.EmployeePRMaster
WHERE Employee_ID IN (SELECT EmployeeKey FROM dbo.PR_WORK_BUILD_PERIOD)
GO
