IF OBJECT_ID('dbo.PLANNER_DAYVIEW_SUGGESTED', 'P') IS NOT NULL DROP PROCEDURE dbo.PLANNER_DAYVIEW_SUGGESTED
GO
-- How many open tasks without a time a day has, with the calls that are due by then.
CREATE PROCEDURE dbo.PLANNER_DAYVIEW_SUGGESTED @day datetime, @user nvarchar(36) = NULL AS
SET NOCOUNT ON
SELECT 1 AS Counts, (SELECT COUNT(*)
    FROM dbo.Planner
    WHERE DatetimeActual IS NULL
      AND IsCompleted = 0
      AND DATEDIFF(day, DatetimeSuggested, @day) = 0
      AND (@user IS NULL OR UserOwner = @user))
  + (SELECT COUNT(*)
    FROM dbo.PlannedCalls
    WHERE DATEDIFF(day, Day, @day) >= 0
      AND (@user IS NULL OR UserOwner = @user)) AS Tasks
OPTION (RECOMPILE)
GO
