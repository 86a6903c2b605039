IF OBJECT_ID('dbo.ORDER_SCHEDULE_UPDATE', 'P') IS NOT NULL DROP PROCEDURE dbo.ORDER_SCHEDULE_UPDATE
GO
-- Changes a day of an order's schedule. The people on it stay, at the new time.
CREATE PROCEDURE dbo.ORDER_SCHEDULE_UPDATE @order char(8), @day datetime, @start datetime, @minutes int, @needed int AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @employee char(8), @before datetime, @lasted int
SELECT @before = Start_DateTime, @lasted = duration_minutes
FROM dbo.ORDER_SCHEDULE
WHERE ORDER_ID = @order AND Start_Date = @day
BEGIN TRANSACTION
UPDATE dbo.ORDER_SCHEDULE SET Start_DateTime = @start, duration_minutes = @minutes, quantity_needed = @needed
WHERE ORDER_ID = @order AND Start_Date = @day
IF @start <> @before
  UPDATE dbo.ORDER_ASSIGNMENT_SCHEDULE SET Start_DateTime = @start WHERE ORDER_ID = @order AND Start_DateTime = @before
SELECT DISTINCT A.Employee_ID INTO #people
FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID
WHERE P.ORDER_ID = @order AND P.Start_DateTime = @start AND (@start <> @before OR @minutes <> @lasted)
WHILE EXISTS (SELECT * FROM #people)
BEGIN
  SELECT TOP 1 @employee = Employee_ID FROM #people
  EXEC dbo.FIX_AVAILABILITY_BITMASK @employee
  DELETE #people WHERE Employee_ID = @employee
END
COMMIT TRANSACTION
GO
