IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_TABLE', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_TABLE
GO
-- Brackets of taxes; those of one key stand together and rise.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_TABLE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT UPPER(RTRIM(DeductionKey) + '*' + RTRIM(TableType) + '*' + RTRIM(FilingStatus)) AS [Key],
  CONVERT(bigint, ISNULL(BracketAmount, 0) * 100) AS BracketAmount,
  CONVERT(bigint, ISNULL(BaseAmount, 0) * 100) AS BaseAmount,
  CONVERT(bigint, ISNULL(ExcessPercent, 0) * 100000) AS ExcessPercent,
  CONVERT(bigint, ISNULL(ExcessAmount, 0) * CASE TableType WHEN '1-CREDIT' THEN 1 ELSE 100 END) AS ExcessAmount
FROM dbo.PR_DEDUCTION_TABLE
ORDER BY 1, 2
GO
