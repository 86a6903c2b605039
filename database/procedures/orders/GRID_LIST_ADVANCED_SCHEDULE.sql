IF OBJECT_ID('dbo.GRID_LIST_ADVANCED_SCHEDULE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_ADVANCED_SCHEDULE
GO
-- Scheduled days of an assignment.
CREATE PROCEDURE dbo.GRID_LIST_ADVANCED_SCHEDULE @sort nvarchar(100) = '2', @assignment char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT LTRIM(RIGHT(CONVERT(nvarchar(19), S.Start_DateTime, 100), 7)) + ' to '
    + LTRIM(RIGHT(CONVERT(nvarchar(19), DATEADD(minute, S.duration_minutes, S.Start_DateTime), 100), 7)) AS Schedule,
  S.Start_Date AS Date
INTO #rows
FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P
JOIN dbo.ORDER_SCHEDULE S ON S.ORDER_ID = P.ORDER_ID AND S.Start_DateTime = P.Start_DateTime
WHERE P.ASSIGNMENT_ID = @assignment
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
