IF OBJECT_ID('dbo.JexSYS_CompleteCareerAgenda', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_CompleteCareerAgenda
GO
-- Records a candidate's answer on a career order: the state of the order's match becomes the event. A fall-off also
-- frees the place and takes back what was approved for it: who comes next has a fee, an invoice and commissions of
-- their own. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexSYS_CompleteCareerAgenda @OrderID char(8), @EmployeeID char(8), @EventCode nvarchar(10),
  @ResponseDateTime datetime AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @match char(8), @state nvarchar(100)
SELECT @match = QuillonKey FROM dbo.QuillonSearches WHERE OrderKey = @OrderID
SELECT @state = Description FROM dbo.IO_HistoryEvent WHERE Code = @EventCode
BEGIN TRANSACTION
IF @match IS NOT NULL
BEGIN
  UPDATE dbo.QuillonResponse
  SET State = @state, Additional = NULL, ModifyDateTime = ISNULL(@ResponseDateTime, GETDATE()),
    ModifyUser = dbo.CurrentUserKey()
  WHERE QuillonKey = @match AND Employee_ID = @EmployeeID
  IF @@ROWCOUNT = 0
    INSERT INTO dbo.QuillonResponse (QuillonKey, Employee_ID, State, ModifyDateTime)
    VALUES (@match, @EmployeeID, @state, ISNULL(@ResponseDateTime, GETDATE()))
END
IF @EventCode = 'FO'
BEGIN
  UPDATE dbo.OrderCareer
  SET Employee_ID = NULL, StartDate = NULL, SalaryAccepted = NULL, ActualFee = NULL, InvoiceDate = NULL,
    InvoiceReference = NULL, InvoiceAmount = NULL, InvoiceIsApproved = 0, InvoicePrintDate = NULL,
    InvoiceDYNInvcNmbr = NULL, IsCommApproved = 0
  WHERE Order_ID = @OrderID AND Employee_ID = @EmployeeID
  IF @@ROWCOUNT > 0 UPDATE dbo.OrderMaster SET Status = '1' WHERE Order_ID = @OrderID AND Status = '2'
END
COMMIT
SELECT @OrderID AS OrderID, @EmployeeID AS EmployeeID, @EventCode AS EventCode, @ResponseDateTime AS ResponseDateTime
GO
