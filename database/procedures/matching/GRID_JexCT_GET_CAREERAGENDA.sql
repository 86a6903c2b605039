IF OBJECT_ID('dbo.GRID_JexCT_GET_CAREERAGENDA', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_JexCT_GET_CAREERAGENDA
GO
-- Open calendar items of a contact, for one order or all.
CREATE PROCEDURE dbo.GRID_JexCT_GET_CAREERAGENDA @sort nvarchar(100) = '1,2', @order char(8) = NULL,
  @contact char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT DATEADD(day, DATEDIFF(day, 0, ISNULL(P.DatetimeActual, P.DatetimeSuggested)), 0) AS Date,
  CONVERT(nvarchar(5), P.DatetimeActual, 108) AS Time,
  V.Description AS Event, P.Subject, M.Customer_Name AS Customer, O.Position_Title AS Position,
       RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee,
       RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name) AS Contact, P.UserOwner AS [User], P.PlannerKey AS [Planner ID],
       P.EventCode AS [Event Code],
       CASE WHEN V.CodeClass = 'CP' THEN 'Career' ELSE 'Planner' END AS [Agenda Type], P.OrderKey AS [Order ID],
       P.EmployeeKey AS [Employee ID]
INTO #rows
FROM dbo.Planner P
JOIN dbo.OrderMaster O ON O.Order_ID = P.OrderKey AND O.OrderType = 'C'
LEFT JOIN dbo.IO_HistoryEvent V ON V.Code = P.EventCode
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = O.Customer_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.EmployeeKey
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = P.ContactKey
WHERE P.IsCompleted = 0 AND P.ContactKey = @contact AND (@order IS NULL OR P.OrderKey = @order)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
