IF OBJECT_ID('dbo.Quillon_KEEP_RESPONSE', 'P') IS NOT NULL DROP PROCEDURE dbo.Quillon_KEEP_RESPONSE
GO
-- What an employee answered to an order's offer, in the order's match and in the history: 1 accepted, 2 considering,
-- 3 declined, 4 other. The entry's key comes back. Within the caller's transaction.
CREATE PROCEDURE dbo.Quillon_KEEP_RESPONSE @order char(8), @employee char(8), @event nvarchar(10), @result int,
  @when datetime, @reason nvarchar(255), @comment nvarchar(max), @contact char(8) = NULL, @planner char(8) = NULL,
  @history char(8) = NULL OUTPUT AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @match char(8), @state nvarchar(100), @answer nvarchar(100), @next bigint
SET @state = CASE @result WHEN 1 THEN 'Accepted' WHEN 2 THEN 'Considering' WHEN 3 THEN 'Declined' ELSE 'Other' END
SET @reason = NULLIF(RTRIM(@reason), '')
SELECT @match = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @order
IF @match IS NOT NULL
BEGIN
  UPDATE dbo.QuillonResponse
  SET State = @state, Additional = @reason, ModifyDateTime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  WHERE QuillonKey = @match AND Employee_ID = @employee
  IF @@ROWCOUNT = 0
    INSERT INTO dbo.QuillonResponse (QuillonKey, Employee_ID, State, Additional, ModifyUser)
    VALUES (@match, @employee, @state, @reason, dbo.CurrentUserKey())
  SET @answer = LEFT(@employee + ' ' + @state + ISNULL(' ' + @reason, ''), 100)
  EXEC dbo.JexQuillon_INSERT_AUDIT_TRAIL @match, @answer
END
UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = 'History'
SET @history = RIGHT('0000000' + CONVERT(nvarchar(20), @next), 8)
INSERT INTO dbo.History (History_ID, Event, Actual_DateTime, Actual_User, Agenda_DateTime, Agenda_User, Employee_ID,
  Customer_ID, Division_ID, Contact_ID, Order_ID, Assignment_ID, Employee_Name, Customer_Name, Division_Name,
  Contact_Name, Event_Additional, Comment)
SELECT @history, @event, @when, dbo.CurrentUserKey(), P.DatetimeActual, P.UserOwner, @employee, O.Customer_ID,
  O.Division_ID, NULLIF(@contact, ''), O.Order_ID,
  CASE @result
    WHEN 1
      THEN (SELECT MAX(A.Assignment_ID)
        FROM dbo.OrderAssignment A
        WHERE A.Order_ID = @order AND A.Employee_ID = @employee)
  END,
  RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name), C.Customer_Name, D.Division_Name,
  RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name), @state + ISNULL(' ' + @reason, ''), NULLIF(@comment, '')
FROM dbo.OrderMaster O
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = @employee
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = @contact
LEFT JOIN dbo.Planner P ON P.PlannerKey = @planner
WHERE O.Order_ID = @order
GO
