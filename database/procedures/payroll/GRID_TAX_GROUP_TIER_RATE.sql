IF OBJECT_ID('dbo.GRID_TAX_GROUP_TIER_RATE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_TAX_GROUP_TIER_RATE
GO
-- Fees of a company by the size of the payroll.
CREATE PROCEDURE dbo.GRID_TAX_GROUP_TIER_RATE @sort nvarchar(100) = '1', @company nvarchar(15) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT LowerLimit AS [From], UpperLimit AS [To], Rate, CONVERT(int, NoUpperLimit) AS [No Upper Limit],
  Tier_ID AS [Tier ID] INTO #rows
FROM dbo.PR_TAX_GROUP_TIERED_RATES
WHERE PRTaxGroupKey = @company
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
