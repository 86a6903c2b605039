IF OBJECT_ID('dbo.GRID_PERFORMANCE_SNAPSHOT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PERFORMANCE_SNAPSHOT
GO
-- The performance figures of a user, or of all users together for *: counts as they are, amounts as money.
CREATE PROCEDURE dbo.GRID_PERFORMANCE_SNAPSHOT @sort nvarchar(100) = '1', @user nvarchar(36) = '*' AS
SET NOCOUNT ON
-- Numbers stand at the right, so that their texts sort as they do.
SELECT Description512 AS Description,
  RIGHT(SPACE(20)
      + CASE
          WHEN IsAmount = 1 THEN '$' + CONVERT(nvarchar(20), Value, 1)
          ELSE CONVERT(nvarchar(20), CONVERT(int, Value))
        END,
    20) AS Value,
  RIGHT(SPACE(20)
      + CASE
          WHEN IsAmount = 1 THEN '$' + CONVERT(nvarchar(20), RangeHigh, 1)
          ELSE CONVERT(nvarchar(20), CONVERT(int, RangeHigh))
        END,
    20) AS Highest,
  RIGHT(SPACE(20)
      + CASE
          WHEN IsAmount = 1 THEN '$' + CONVERT(nvarchar(20), RangeMarker1, 1)
          ELSE CONVERT(nvarchar(20), CONVERT(int, ROUND(RangeMarker1, 0)))
        END,
    20) AS Average
INTO #rows
FROM (SELECT *, CASE WHEN Description512 LIKE 'Weekly %' THEN 1 ELSE 0 END AS IsAmount
  FROM dbo.PERFORMANCE_SNAPSHOT
  WHERE UserKey = @user) F
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
