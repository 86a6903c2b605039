IF OBJECT_ID('dbo.GRID_PLANNER_PENDING_EXTRA_NUMBERS', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_PLANNER_PENDING_EXTRA_NUMBERS
GO
-- Open tasks and appointments of a user, or of everybody for '*'; with the calls that the automatic planner proposes:
-- these have a contact and no key. @today: the tasks of the day alone; @pastDue: what was to be done before @day.
CREATE PROCEDURE dbo.GRID_PLANNER_PENDING_EXTRA_NUMBERS @sort nvarchar(100) = '3', @user nvarchar(36) = '*',
  @autoPlanner int = 0, @pastDue int = 0, @day datetime = NULL, @today int = 0, @extraNumbers bit = 1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], V.Description AS Event, W.Day AS [Date / Time], P.Subject,
  RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee, C.Customer_Name AS Customer,
  RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name) AS Contact, ISNULL(E.Phone, T.Phone) AS Phone,
  ISNULL(E.MobilePhone, T.MobilePhone) AS [Mobile Phone], E.Phone2 AS [Second Phone],
  CONVERT(nvarchar(1000), P.Comment) AS Comment, P.UserOwner AS [User],
  CASE WHEN P.DatetimeActual IS NULL THEN 'Task' ELSE CONVERT(nvarchar(16), P.DatetimeActual, 120) END AS Actual,
  CASE WHEN O.OrderType = 'C' THEN 'Career' ELSE 'Planner' END AS [Agenda Type],
  P.EventCode AS [Event Code], P.PlannerKey AS [Planner ID], P.EmployeeKey AS [Employee ID], P.OrderKey AS [Order ID],
  P.ContactKey AS [Contact ID]
INTO #rows
FROM dbo.Planner P
CROSS APPLY (SELECT ISNULL(P.DatetimeActual, P.DatetimeSuggested) AS Day) W
LEFT JOIN dbo.IO_HistoryEvent V ON V.Code = P.EventCode
LEFT JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.AssignmentKey
LEFT JOIN dbo.OrderMaster O ON O.Order_ID = ISNULL(P.OrderKey, A.Order_ID)
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = ISNULL(P.EmployeeKey, A.Employee_ID)
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = P.ContactKey
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = COALESCE(P.DivisionKey, O.Division_ID, T.Division_ID)
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = ISNULL(P.CustomerKey, D.Customer_ID)
WHERE P.IsCompleted = 0
  AND (@user = '*' OR P.UserOwner = @user)
  AND (@pastDue = 0 OR DATEADD(day, CONVERT(int, P.IsTimeless), W.Day) < ISNULL(@day, GETDATE()))
  AND (@today = 0 OR P.DatetimeActual IS NULL AND DATEDIFF(day, W.Day, ISNULL(@day, GETDATE())) = 0)
UNION ALL
-- Contacts whose next planned call is due: the automatic planner's proposals.
SELECT 0, '', P.Day, 'Planned call', '', P.Customer_Name,
  RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name), T.Phone, T.MobilePhone, '', '', T.UserOwner, 'Task', 'Planned', 'CR',
  '', '', '', T.Contact_ID
FROM dbo.PlannedCalls P
JOIN dbo.ContactMaster T ON T.Contact_ID = P.Contact_ID
WHERE @autoPlanner = 1
  AND DATEDIFF(day, P.Day, ISNULL(@day, GETDATE())) >= 0
  AND (@user = '*' OR P.UserOwner = @user)
IF @extraNumbers = 0 ALTER TABLE #rows DROP COLUMN [Mobile Phone], [Second Phone]
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
