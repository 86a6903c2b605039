IF OBJECT_ID('dbo.CareerOrderOfferResponse', 'P') IS NOT NULL DROP PROCEDURE dbo.CareerOrderOfferResponse
GO
-- The outcome of offering a career order to a candidate: 1 accepted, 2 considering, 3 declined, 4 other. It completes the
-- calendar item, and an accepted offer fills the order. The comment may come in quotes.
CREATE PROCEDURE dbo.CareerOrderOfferResponse @AgendaID char(8), @OrderID char(8), @EmployeeID char(8), @ContactID char(8), @AssignState int, @Date datetime, @SalaryAccepted float = 0,
  @ActualFee float = 0, @Additional varchar(255) = '', @Comment varchar(max) = '', @ConvertedAssignment int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @next bigint, @key char(8)
IF @Comment LIKE '''%''' AND LEN(@Comment) > 1 SET @Comment = REPLACE(SUBSTRING(@Comment, 2, LEN(@Comment) - 2), '''''', '''')
BEGIN TRANSACTION
EXEC dbo.QuillonAssignResponse @OrderID, @EmployeeID, @AssignState, @Date, @Additional, @Comment
UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = 'History'
SET @key = RIGHT('0000000' + CONVERT(varchar(20), @next), 8)
INSERT INTO dbo.History (History_ID, Event, Actual_DateTime, Actual_User, Agenda_DateTime, Agenda_User, Employee_ID, Customer_ID, Division_ID, Contact_ID, Order_ID, Employee_Name, Customer_Name,
  Division_Name, Contact_Name, Event_Additional, Comment)
SELECT @key, 'MO', GETDATE(), dbo.CurrentUserKey(), P.DatetimeActual, P.UserOwner, NULLIF(@EmployeeID, ''), O.Customer_ID, O.Division_ID, NULLIF(@ContactID, ''), O.Order_ID,
       RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name), C.Customer_Name, D.Division_Name, RTRIM(T.First_Name) + ' ' + RTRIM(T.Last_Name),
       LEFT(CASE @AssignState WHEN 1 THEN 'Accepted' WHEN 2 THEN 'Considering' WHEN 3 THEN 'Declined ' + ISNULL(@Additional, '') ELSE 'Other ' + ISNULL(@Additional, '') END, 60), @Comment
FROM dbo.OrderMaster O LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = @EmployeeID LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = @ContactID LEFT JOIN dbo.Planner P ON P.PlannerKey = @AgendaID
WHERE O.Order_ID = @OrderID
UPDATE dbo.Planner SET IsCompleted = 1, DatetimeAlarm = NULL, HistoryKey = @key WHERE PlannerKey = @AgendaID
IF @AssignState = 1
BEGIN
  UPDATE dbo.OrderCareer SET Employee_ID = @EmployeeID, StartDate = @Date, SalaryAccepted = @SalaryAccepted, ActualFee = @ActualFee WHERE Order_ID = @OrderID
  IF @@ROWCOUNT = 0 INSERT INTO dbo.OrderCareer (Order_ID, Employee_ID, StartDate, SalaryAccepted, ActualFee) VALUES (@OrderID, @EmployeeID, @Date, @SalaryAccepted, @ActualFee)
END
COMMIT
GO
