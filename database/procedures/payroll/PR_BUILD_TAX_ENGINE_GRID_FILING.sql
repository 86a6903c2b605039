IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_FILING', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_FILING
GO
-- Filing statuses of all taxes.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_FILING AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(DeductionKey) + '*' + RTRIM(FilingStatus) AS [Key], DeductionKey, FilingStatus,
  CONVERT(bigint, ISNULL(PEAmount, 0) * 100) AS PEAmount, CONVERT(bigint, ISNULL(DEAmount, 0) * 100) AS DEAmount,
  CONVERT(bigint, ISNULL(LIAmount, 0) * 100) AS LIAmount, CONVERT(bigint, ISNULL(EAAmount, 0) * 100) AS EAAmount,
  ISNULL(FlagIsExemptSelf, '0') AS FlagIsExemptSelf, ISNULL(FlagIsExemptOver65, '0') AS FlagIsExemptOver65,
  ISNULL(FlagIsExemptBlind, '0') AS FlagIsExemptBlind, ISNULL(FlagIsExemptSpouse, '0') AS FlagIsExemptSpouse,
  ISNULL(FlagIsExemptSpouse65, '0') AS FlagIsExemptSpouse65,
  ISNULL(FlagIsExemptBlindSpouse, '0') AS FlagIsExemptBlindSpouse,
  ISNULL(FlagIsExemptSpecial, '0') AS FlagIsExemptSpecial, ISNULL(FlagDependents, '0') AS FlagDependents,
  ISNULL(FlagAdditionalAllowance, '0') AS FlagAdditionalAllowance,
  ISNULL(FlagEstimatedAllowance, '0') AS FlagEstimatedAllowance,
  CONVERT(bigint, ISNULL(SDPercent, 0) * 100000) AS SDPercent, CONVERT(bigint, ISNULL(SDAmount, 0) * 100) AS SDAmount,
  CONVERT(bigint, ISNULL(SDMinimum, 0) * 100) AS SDMinimum, CONVERT(bigint, ISNULL(SDMaximum, 0) * 100) AS SDMaximum,
  CONVERT(bigint, ISNULL(FITPercent, 0) * 100000) AS FITPercent,
  CONVERT(bigint, ISNULL(FITMaximum, 0) * 100) AS FITMaximum,
  CONVERT(bigint, ISNULL(FICAMaximum, 0) * 100) AS FICAMaximum,
  CONVERT(bigint, ISNULL(TAXPercent, 0) * 100000) AS TAXPercent,
  CONVERT(bigint, ISNULL(DEDPercent, 0) * 100000) AS DEDPercent,
  CONVERT(bigint, ISNULL(MaximumYTD, 0) * 100) AS MaximumYTD,
  CONVERT(bigint, ISNULL(WageLimitYTD, 0) * 100) AS WageLimitYTD,
  ISNULL(NULLIF(MAGMEDIA01, ''), DeductionKey) AS MAGMEDIA01
FROM dbo.PR_DEDUCTION_FILING
GO
