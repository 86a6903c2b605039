IF OBJECT_ID('dbo.GRID_PERFORMANCE_SNAPSHOT', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PERFORMANCE_SNAPSHOT
GO
-- The performance figures of a user, or of all users together for *.
CREATE PROCEDURE dbo.GRID_PERFORMANCE_SNAPSHOT @sort varchar(100) = '1', @user varchar(36) = '*' AS
SET NOCOUNT ON
SELECT Description512 AS Description, Value, RangeHigh, RangeMarker1 INTO #rows FROM dbo.PERFORMANCE_SNAPSHOT WHERE UserKey = @user
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
