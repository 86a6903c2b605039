IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_USSTATE', 'P') IS NOT NULL
  DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_USSTATE
GO
-- Taxes that companies (M) and employees (E) pay in each state.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_USSTATE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(PRTaxGroupKey) + '*' + StateCode AS [Key],
       CONVERT(bigint, ISNULL(MFUTARate, 0) * 100000) AS MFUTARate,
       CONVERT(bigint, ISNULL(MFUTALimit, 0) * 100) AS MFUTALimit,
       CONVERT(bigint, ISNULL(EFUTARate, 0) * 100000) AS EFUTARate,
       CONVERT(bigint, ISNULL(EFUTALimit, 0) * 100) AS EFUTALimit,
       CONVERT(bigint, ISNULL(MSUIRate, 0) * 100000) AS MSUIRate,
       CONVERT(bigint, ISNULL(MSUILimit, 0) * 100) AS MSUILimit,
       CONVERT(bigint, ISNULL(ESUIRate, 0) * 100000) AS ESUIRate,
       CONVERT(bigint, ISNULL(ESUILimit, 0) * 100) AS ESUILimit,
       CONVERT(bigint, ISNULL(MSDIRate, 0) * 100000) AS MSDIRate,
       CONVERT(bigint, ISNULL(MSDILimit, 0) * 100) AS MSDILimit,
       CONVERT(bigint, ISNULL(ESDIRate, 0) * 100000) AS ESDIRate,
       CONVERT(bigint, ISNULL(ESDILimit, 0) * 100) AS ESDILimit,
       CONVERT(bigint, ISNULL(MSOP1Rate, 0) * 100000) AS MSOP1Rate,
       CONVERT(bigint, ISNULL(MSOP1Limit, 0) * 100) AS MSOP1Limit,
       CONVERT(bigint, ISNULL(ESOP1Rate, 0) * 100000) AS ESOP1Rate,
       CONVERT(bigint, ISNULL(ESOP1Limit, 0) * 100) AS ESOP1Limit,
       CONVERT(bigint, ISNULL(MSOP2Rate, 0) * 100000) AS MSOP2Rate,
       CONVERT(bigint, ISNULL(MSOP2Limit, 0) * 100) AS MSOP2Limit,
       CONVERT(bigint, ISNULL(ESOP2Rate, 0) * 100000) AS ESOP2Rate,
       CONVERT(bigint, ISNULL(ESOP2Limit, 0) * 100) AS ESOP2Limit,
       CONVERT(bigint, ISNULL(MSOP3Rate, 0) * 100000) AS MSOP3Rate,
       CONVERT(bigint, ISNULL(MSOP3Limit, 0) * 100) AS MSOP3Limit,
       CONVERT(bigint, ISNULL(ESOP3Rate, 0) * 100000) AS ESOP3Rate,
       CONVERT(bigint, ISNULL(ESOP3Limit, 0) * 100) AS ESOP3Limit
FROM dbo.PR_TAX_STATE
GO
