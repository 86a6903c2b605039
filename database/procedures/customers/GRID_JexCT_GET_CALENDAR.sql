IF OBJECT_ID('dbo.GRID_JexCT_GET_CALENDAR', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_JexCT_GET_CALENDAR
GO
-- Open tasks and appointments with a contact. Scheduled: a time, or Task.
CREATE PROCEDURE dbo.GRID_JexCT_GET_CALENDAR @sort nvarchar(100) = '2', @contact char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CASE WHEN P.DatetimeActual IS NULL THEN 'Task' ELSE CONVERT(nvarchar(16), P.DatetimeActual, 120)
  END AS Scheduled,
  ISNULL(P.DatetimeActual, P.DatetimeSuggested) AS Due, P.Subject, E.Description AS Event, P.EventCode AS [Event Code],
  P.UserOwner AS [User], P.PlannerKey AS [Planner ID]
INTO #rows
FROM dbo.Planner P
LEFT JOIN dbo.IO_HistoryEvent E ON E.Code = P.EventCode
WHERE P.ContactKey = @contact AND P.IsCompleted = 0
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
