IF OBJECT_ID('dbo.ORDER_ASSIGNMENT_SCHEDULE_INSERT', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ORDER_ASSIGNMENT_SCHEDULE_INSERT
GO
-- Places an assignment on a scheduled day of its order. Refused when the day is full, the employee is on it already, or
-- the assignment has ended by then.
CREATE PROCEDURE dbo.ORDER_ASSIGNMENT_SCHEDULE_INSERT @assignment char(8), @order char(8), @start datetime AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @employee char(8), @needed int, @end datetime
SELECT @employee = Employee_ID, @end = End_Actual_Date FROM dbo.OrderAssignment WHERE Assignment_ID = @assignment
SELECT @needed = quantity_needed FROM dbo.ORDER_SCHEDULE WHERE ORDER_ID = @order AND Start_DateTime = @start
IF @needed IS NULL
  RAISERROR ('This order has no shift at this time.', 16, 1)
ELSE IF @start >= DATEADD(day, 1, @end)
  RAISERROR ('This assignment has ended.', 16, 1)
ELSE IF EXISTS (SELECT * FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P
  JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID
                WHERE P.ORDER_ID = @order AND P.Start_DateTime = @start AND A.Employee_ID = @employee)
  RAISERROR ('This employee is already on this shift.', 16, 1)
ELSE IF (SELECT COUNT(*) FROM dbo.FilledShifts WITH (UPDLOCK, HOLDLOCK)
  WHERE ORDER_ID = @order AND Start_DateTime = @start) >= @needed
  RAISERROR ('This shift is full.', 16, 1)
ELSE
BEGIN
  BEGIN TRANSACTION
  INSERT INTO dbo.ORDER_ASSIGNMENT_SCHEDULE (ORDER_ID, Start_DateTime, ASSIGNMENT_ID)
  VALUES (@order, @start, @assignment)
  EXEC dbo.FIX_AVAILABILITY_BITMASK @employee
  COMMIT TRANSACTION
END
GO
