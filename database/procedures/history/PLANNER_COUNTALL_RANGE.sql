IF OBJECT_ID('dbo.PLANNER_COUNTALL_RANGE', 'P') IS NOT NULL DROP PROCEDURE dbo.PLANNER_COUNTALL_RANGE
GO
-- How many appointments and open tasks each day of a period has (its end not included), and how many are appointments.
CREATE PROCEDURE dbo.PLANNER_COUNTALL_RANGE @from datetime, @to datetime, @user nvarchar(36) = NULL AS
SET NOCOUNT ON
SELECT Day, COUNT(*) AS Items, SUM(IsAppointment) AS Appointments
FROM (SELECT CONVERT(datetime, CONVERT(char(8), ISNULL(DatetimeActual, DatetimeSuggested), 112)) AS Day,
  CASE WHEN DatetimeActual IS NULL THEN 0 ELSE 1 END AS IsAppointment FROM dbo.Planner
  WHERE (@user IS NULL OR UserOwner = @user) AND (DatetimeActual IS NOT NULL OR IsCompleted = 0)) P
WHERE Day >= @from AND Day < @to GROUP BY Day ORDER BY Day OPTION (RECOMPILE)
GO
