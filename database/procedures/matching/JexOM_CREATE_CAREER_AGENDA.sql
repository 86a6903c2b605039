IF OBJECT_ID('dbo.JexOM_CREATE_CAREER_AGENDA', 'P') IS NOT NULL DROP PROCEDURE dbo.JexOM_CREATE_CAREER_AGENDA
GO
-- A calendar item of a career order; its key comes back. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexOM_CREATE_CAREER_AGENDA @OrderID char(8), @EmployeeID char(8), @ContactID char(8),
  @AgendaDateTime datetime, @AgendaUser nvarchar(36), @AgendaEvent nvarchar(10),
  @AgendaComment nvarchar(max) = '', @AgendaID char(8) = NULL OUTPUT AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @next bigint
BEGIN TRANSACTION
IF NOT EXISTS (SELECT * FROM dbo.CFG_Sequence WHERE SequenceName = 'Planner')
  INSERT INTO dbo.CFG_Sequence (SequenceName, LastValue)
  VALUES ('Planner', 0)
UPDATE dbo.CFG_Sequence SET @next = LastValue = LastValue + 1 WHERE SequenceName = 'Planner'
SET @AgendaID = RIGHT('0000000' + CONVERT(nvarchar(20), @next), 8)
INSERT INTO dbo.Planner (PlannerKey, UserOwner, Subject, Comment, EventCode, DatetimeActual, EmployeeKey, ContactKey,
  OrderKey, CustomerKey, DivisionKey, CreateUser)
SELECT @AgendaID, @AgendaUser,
  ISNULL((SELECT Description FROM dbo.IO_HistoryEvent WHERE Code = @AgendaEvent), @AgendaEvent) + ': '
    + ISNULL(RTRIM(O.Position_Title), ''),
  @AgendaComment, @AgendaEvent, @AgendaDateTime, @EmployeeID, @ContactID, @OrderID, O.Customer_ID, O.Division_ID,
  dbo.CurrentUserKey()
FROM dbo.OrderMaster O
WHERE O.Order_ID = @OrderID
SELECT @OrderID AS OrderID, @EmployeeID AS EmployeeID, @ContactID AS ContactID, @AgendaDateTime AS AgendaDateTime,
  @AgendaUser AS AgendaUser, @AgendaEvent AS AgendaEvent, @AgendaComment AS AgendaComment, @AgendaID AS AgendaID
COMMIT TRANSACTION
GO
