IF OBJECT_ID('dbo.CareerOrderOfferResponse', 'P') IS NOT NULL DROP PROCEDURE dbo.CareerOrderOfferResponse
GO
-- The outcome of offering a career order to a candidate: 1 accepted, 2 considering, 3 declined, 4 other. It completes
-- the calendar item, and an accepted offer fills the order, unless somebody else was faster.
CREATE PROCEDURE dbo.CareerOrderOfferResponse @AgendaID char(8), @OrderID char(8), @EmployeeID char(8),
  @ContactID char(8), @AssignState int, @Date datetime, @SalaryAccepted float = 0,
  @ActualFee float = 0, @Additional nvarchar(255) = '', @Comment nvarchar(max) = '', @ConvertedAssignment int = 0 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL, XACT_ABORT ON
DECLARE @history char(8), @placed nvarchar(101)
BEGIN TRANSACTION
IF @AssignState = 1
BEGIN
  INSERT INTO dbo.OrderCareer (Order_ID)
  SELECT @OrderID
  WHERE NOT EXISTS (SELECT * FROM dbo.OrderCareer WITH (UPDLOCK, HOLDLOCK) WHERE Order_ID = @OrderID)
  UPDATE dbo.OrderCareer
  SET Employee_ID = @EmployeeID, StartDate = @Date, SalaryAccepted = @SalaryAccepted, ActualFee = @ActualFee
  WHERE Order_ID = @OrderID AND ISNULL(Employee_ID, '') IN ('', @EmployeeID)
  IF @@ROWCOUNT = 0
  BEGIN
    SELECT @placed = RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name)
    FROM dbo.OrderCareer C
    JOIN dbo.EmployeeMaster E ON E.Employee_ID = C.Employee_ID
    WHERE C.Order_ID = @OrderID
    COMMIT -- of nothing; the caller may have begun one of its own
    RAISERROR ('%s has just been placed on this career order. Nothing was saved.', 16, 1, @placed)
    RETURN
  END
  UPDATE dbo.OrderMaster SET Status = '2' WHERE Order_ID = @OrderID AND Status IN ('1', '3')
  SET @Date = GETDATE() -- the history tells when it was accepted, not when the job starts
END
EXEC dbo.Quillon_KEEP_RESPONSE @OrderID, @EmployeeID, 'MO', @AssignState, @Date, @Additional, @Comment, @ContactID,
  @AgendaID, @history OUTPUT
UPDATE dbo.Planner SET IsCompleted = 1, DatetimeAlarm = NULL, HistoryKey = @history WHERE PlannerKey = @AgendaID
COMMIT
GO
