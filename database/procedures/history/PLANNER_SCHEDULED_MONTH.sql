IF OBJECT_ID('dbo.PLANNER_SCHEDULED_MONTH', 'P') IS NOT NULL DROP PROCEDURE dbo.PLANNER_SCHEDULED_MONTH
GO
-- Appointments of a month with the weeks around it, and older ones whose reminder is still set.
CREATE PROCEDURE dbo.PLANNER_SCHEDULED_MONTH @month datetime, @user nvarchar(36) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.UserOwner, P.CreateDateTime, P.IsTimeless, C.Customer_Name AS Customer,
  RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name) AS Contact, RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) AS Employee,
  P.DatetimeSuggested, CONVERT(nvarchar(10), P.DatetimeActual, 101) AS StartDate,
  CONVERT(nvarchar(5), P.DatetimeActual, 108) AS StartTime, P.EventCode, P.PlannerKey, P.DurationMinutes,
  CONVERT(nvarchar(10), P.DatetimeAlarm, 101) AS AlarmDate, CONVERT(nvarchar(5), P.DatetimeAlarm, 108) AS AlarmTime,
  CONVERT(int, P.IsCompleted) AS IsCompleted, RTRIM(ISNULL(V.Description, '') + ' ' + ISNULL(P.Subject, '')) AS Hint,
  P.Subject, CONVERT(nvarchar(4000), P.Comment) AS Comment, CONVERT(int, P.IsManaged) AS IsManaged, P.HistoryKey
FROM dbo.Planner P
LEFT JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.AssignmentKey
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = ISNULL(P.OrderKey, A.Order_ID)
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = ISNULL(P.EmployeeKey, A.Employee_ID)
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = P.ContactKey
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = COALESCE(P.DivisionKey, O.Division_ID, T.Division_ID)
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = ISNULL(P.CustomerKey, D.Customer_ID)
LEFT JOIN dbo.IO_HistoryEvent V ON V.Code = P.EventCode
WHERE (@user IS NULL OR P.UserOwner = @user)
  AND P.DatetimeActual IS NOT NULL
  AND (P.DatetimeActual >= DATEADD(day, -7, @month) AND P.DatetimeActual < DATEADD(day, 7, DATEADD(month, 1, @month))
    OR P.DatetimeAlarm IS NOT NULL AND P.IsCompleted = 0)
ORDER BY P.DatetimeActual
OPTION (RECOMPILE)
GO
