IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_USFEDERAL', 'P') IS NOT NULL
  DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_USFEDERAL
GO
-- Social security and Medicare of each company: what the employer (M) and what the employee (E) pays.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_USFEDERAL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT PRTaxGroupKey, CONVERT(bigint, ISNULL(EmployerOASDIRate, 0) * 100000) AS MOASDIRate,
  CONVERT(bigint, ISNULL(EmployerOASDILimit, 0) * 100) AS MOASDILimit,
  CONVERT(bigint, ISNULL(EmployeeOASDIRate, 0) * 100000) AS EOASDIRate,
  CONVERT(bigint, ISNULL(EmployeeOASDILimit, 0) * 100) AS EOASDILimit,
  CONVERT(bigint, ISNULL(EmployerMEDRate, 0) * 100000) AS MMEDRate,
  CONVERT(bigint, ISNULL(EmployerMEDLimit, 0) * 100) AS MMEDLimit,
  CONVERT(bigint, ISNULL(EmployeeMEDRate, 0) * 100000) AS EMEDRate,
  CONVERT(bigint, ISNULL(EmployeeMEDLimit, 0) * 100) AS EMEDLimit
FROM dbo.PR_TAX_GROUP
GO
