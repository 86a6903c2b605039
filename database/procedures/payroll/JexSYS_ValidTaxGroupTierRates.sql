IF OBJECT_ID('dbo.JexSYS_ValidTaxGroupTierRates', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_ValidTaxGroupTierRates
GO
-- Whether the tiers of a company begin at 0, follow one another without gap or overlap, and end without a limit. A
-- company without tiers is valid.
CREATE PROCEDURE dbo.JexSYS_ValidTaxGroupTierRates @company nvarchar(15) AS
SET NOCOUNT ON
SELECT LowerLimit, UpperLimit, NoUpperLimit, ROW_NUMBER() OVER (ORDER BY LowerLimit) AS Place INTO #tiers
FROM dbo.PR_TAX_GROUP_TIERED_RATES
WHERE PRTaxGroupKey = @company
SELECT
  CASE
    WHEN NOT EXISTS (SELECT * FROM #tiers) THEN 'VALID'
    WHEN EXISTS (SELECT * FROM #tiers WHERE Place = 1 AND ISNULL(LowerLimit, 0) <> 0)
      OR (SELECT COUNT(*) FROM #tiers WHERE NoUpperLimit = 1) <> 1
      OR EXISTS (SELECT * FROM #tiers T
        LEFT JOIN #tiers N ON N.Place = T.Place + 1
        WHERE N.Place IS NULL AND T.NoUpperLimit = 0
          OR N.Place IS NOT NULL
            AND (T.NoUpperLimit = 1 OR N.LowerLimit < T.UpperLimit OR N.LowerLimit > T.UpperLimit + 1)) THEN 'INVALID'
    ELSE 'VALID'
  END AS Result
GO
