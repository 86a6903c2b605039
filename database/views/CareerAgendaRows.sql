IF OBJECT_ID('dbo.CareerAgendaRows', 'V') IS NOT NULL DROP VIEW dbo.CareerAgendaRows
GO
-- Open calendar items of career orders, as the lists of candidates, contacts and orders show them.
CREATE VIEW dbo.CareerAgendaRows AS
SELECT DATEADD(day, DATEDIFF(day, 0, ISNULL(P.DatetimeActual, P.DatetimeSuggested)), 0) AS Date,
  CONVERT(nvarchar(5), P.DatetimeActual, 108) AS Time, V.Description AS Event, P.Subject, M.Customer_Name AS Customer,
  O.Position_Title AS Position, RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS Employee,
  RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name) AS Contact, P.UserOwner AS [User], P.PlannerKey AS [Planner ID],
  P.EventCode AS [Event Code], CASE WHEN V.CodeClass = 'CP' THEN 'Career' ELSE 'Planner' END AS [Agenda Type],
  P.OrderKey AS [Order ID], P.EmployeeKey AS [Employee ID], P.ContactKey AS [Contact ID]
FROM dbo.Planner P
JOIN dbo.OrderMaster O ON O.Order_ID = P.OrderKey AND O.OrderType = 'C'
LEFT JOIN dbo.IO_HistoryEvent V ON V.Code = P.EventCode
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = O.Customer_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = P.EmployeeKey
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = P.ContactKey
WHERE P.IsCompleted = 0
GO
