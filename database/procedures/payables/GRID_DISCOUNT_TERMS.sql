IF OBJECT_ID('dbo.GRID_DISCOUNT_TERMS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_DISCOUNT_TERMS
GO
-- Payment terms of vendors.
CREATE PROCEDURE dbo.GRID_DISCOUNT_TERMS @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT Code, Description,
  CASE WHEN IsDefault = 1 THEN 'Yes' ELSE '' END AS [DEFAULT],
  CASE Calculation WHEN 1 THEN 'Standard' ELSE 'Date-Dependent' END AS Method,
  net_days AS [Net Days], net_dom AS [Net Day of Month], net_dom_grace AS [Net Grace],
  discount_percent AS [Discount Percent], discount_days AS [Discount Days]
INTO #rows
FROM dbo.AP_DISCOUNT_TERMS
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
