IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_PRLOCAL', 'P') IS NOT NULL
  DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRLOCAL
GO
-- Local taxes of the employees whom this connection pays.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRLOCAL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT L.EMPLOYEE_ID AS EmployeeKey, L.LocalCode, ISNULL(K.Classification, 'LO') AS Classification, L.FilingStatus,
  L.Inactive, L.IsAutomatic, L.exemptions AS Exemptions,
  CONVERT(bigint, ISNULL(L.AdditionalAmount, 0) * 100) AS AdditionalAmount, K.MAGMEDIASTATE AS State
FROM dbo.EmployeePRLocal L
LEFT JOIN dbo.PR_DEDUCTION K ON K.DeductionKey = L.LocalCode
WHERE L.EMPLOYEE_ID IN (SELECT EmployeeKey FROM dbo.PR_WORK_BUILD_PERIOD)
ORDER BY L.EMPLOYEE_ID, L.LocalCode
GO
