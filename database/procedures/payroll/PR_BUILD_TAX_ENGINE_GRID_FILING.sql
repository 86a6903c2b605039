IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_FILING', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_FILING
GO
-- Filing statuses of all taxes.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_FILING AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(DeductionKey) + '*' + RTRIM(FilingStatus), DeductionKey, FilingStatus,
  CONVERT(bigint, ISNULL(PEAmount, 0) * 100), CONVERT(bigint, ISNULL(DEAmount, 0) * 100),
  CONVERT(bigint, ISNULL(LIAmount, 0) * 100), CONVERT(bigint, ISNULL(EAAmount, 0) * 100), ISNULL(FlagIsExemptSelf, '0'),
  ISNULL(FlagIsExemptOver65, '0'), ISNULL(FlagIsExemptBlind, '0'), ISNULL(FlagIsExemptSpouse, '0'),
  ISNULL(FlagIsExemptSpouse65, '0'), ISNULL(FlagIsExemptBlindSpouse, '0'),
  ISNULL(FlagIsExemptSpecial, '0'), ISNULL(FlagDependents, '0'), ISNULL(FlagAdditionalAllowance, '0'),
  ISNULL(FlagEstimatedAllowance, '0'), CONVERT(bigint, ISNULL(SDPercent, 0) * 100000),
  CONVERT(bigint, ISNULL(SDAmount, 0) * 100), CONVERT(bigint, ISNULL(SDMaximum, 0) * 100),
  CONVERT(bigint, ISNULL(FITPercent, 0) * 100000), CONVERT(bigint, ISNULL(FITMaximum, 0) * 100),
  CONVERT(bigint, ISNULL(TAXPercent, 0) * 100000),
  CONVERT(bigint, ISNULL(MaximumYTD, 0) * 100), CONVERT(bigint, ISNULL(WageLimitYTD, 0) * 100),
  ISNULL(NULLIF(MAGMEDIA01, ''), DeductionKey), CONVERT(bigint, ISNULL(FICAMaximum, 0) * 100),
  CONVERT(bigint, ISNULL(SDMinimum, 0) * 100),
  CONVERT(bigint, ISNULL(DEDPercent, 0) * 100000)
FROM dbo.PR_DEDUCTION_FILING
GO
