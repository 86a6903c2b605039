IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_PRSTATE', 'P') IS NOT NULL
  DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRSTATE
GO
-- State withholding certificates of the employees whom this connection pays.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRSTATE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT S.EMPLOYEE_ID + '*' + RTRIM(S.StateCode) AS [Key], ISNULL(S.FilingStatus, '') AS FilingStatus,
  CONVERT(bigint, ISNULL(S.AdditionalAmount, 0) * 100) AS AdditionalAmount, S.IsExemptSelf, S.IsExemptOver65,
  S.IsExemptBlind,
  S.IsExemptSpouse, S.IsExemptSpouse65, S.IsExemptBlindSpouse, S.IsExemptSpecial, S.Dependents, S.AdditionalAllowance,
  S.EstimatedAllowance
FROM dbo.EmployeePRState S
WHERE S.DeductionKey IN ('???', S.StateCode) AND S.EMPLOYEE_ID IN (SELECT EmployeeKey FROM dbo.PR_WORK_BUILD_PERIOD)
GO
