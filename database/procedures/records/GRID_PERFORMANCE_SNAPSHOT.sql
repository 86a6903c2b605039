IF OBJECT_ID('dbo.GRID_PERFORMANCE_SNAPSHOT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PERFORMANCE_SNAPSHOT
GO
-- The performance figures of a user, or of all users together for *: counts as they are, amounts as money.
CREATE PROCEDURE dbo.GRID_PERFORMANCE_SNAPSHOT @sort varchar(100) = '1', @user varchar(36) = '*' AS
SET NOCOUNT ON
SELECT Description512 AS Description, CASE WHEN IsAmount = 1 THEN '$' + CONVERT(varchar(20), Value, 1) ELSE CONVERT(varchar(20), CONVERT(int, Value)) END AS Value,
       CASE WHEN IsAmount = 1 THEN '$' + CONVERT(varchar(20), RangeHigh, 1) ELSE CONVERT(varchar(20), CONVERT(int, RangeHigh)) END AS Highest,
       CASE WHEN IsAmount = 1 THEN '$' + CONVERT(varchar(20), RangeMarker1, 1) ELSE CONVERT(varchar(20), CONVERT(int, ROUND(RangeMarker1, 0))) END AS Average
INTO #rows FROM (SELECT *, CASE WHEN Description512 LIKE 'Weekly %' THEN 1 ELSE 0 END AS IsAmount FROM dbo.PERFORMANCE_SNAPSHOT WHERE UserKey = @user) F
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
