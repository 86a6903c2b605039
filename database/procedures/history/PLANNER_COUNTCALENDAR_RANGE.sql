IF OBJECT_ID('dbo.PLANNER_COUNTCALENDAR_RANGE', 'P') IS NOT NULL DROP PROCEDURE dbo.PLANNER_COUNTCALENDAR_RANGE
GO
-- The days of a period that have open calendar items, and how many.
CREATE PROCEDURE dbo.PLANNER_COUNTCALENDAR_RANGE @from datetime, @to datetime, @user nvarchar(36) = NULL AS
SET NOCOUNT ON
SELECT Day, COUNT(*) AS Items
FROM (SELECT CONVERT(datetime, CONVERT(char(8), ISNULL(DatetimeActual, DatetimeSuggested), 112)) AS Day FROM dbo.Planner
  WHERE IsCompleted = 0 AND (@user IS NULL OR UserOwner = @user)) P
WHERE Day >= @from AND Day <= @to GROUP BY Day ORDER BY Day OPTION (RECOMPILE)
GO
