IF OBJECT_ID('dbo.ORDER_SCHEDULE_DELETE', 'P') IS NOT NULL DROP PROCEDURE dbo.ORDER_SCHEDULE_DELETE
GO
-- Takes a day, or without one all days, out of an order's schedule, with the people on it.
CREATE PROCEDURE dbo.ORDER_SCHEDULE_DELETE @order char(8), @day datetime = NULL AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @employee char(8)
SELECT DISTINCT A.Employee_ID INTO #people
FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID
WHERE P.ORDER_ID = @order AND (@day IS NULL OR P.Start_DateTime >= @day AND P.Start_DateTime < DATEADD(day, 1, @day))
BEGIN TRANSACTION
DELETE dbo.ORDER_ASSIGNMENT_SCHEDULE
WHERE ORDER_ID = @order AND (@day IS NULL OR Start_DateTime >= @day AND Start_DateTime < DATEADD(day, 1, @day))
DELETE dbo.ORDER_SCHEDULE WHERE ORDER_ID = @order AND (@day IS NULL OR Start_Date = @day)
-- The people get their time back.
WHILE EXISTS (SELECT * FROM #people)
BEGIN
  SELECT TOP 1 @employee = Employee_ID FROM #people
  EXEC dbo.FIX_AVAILABILITY_BITMASK @employee
  DELETE #people WHERE Employee_ID = @employee
END
COMMIT TRANSACTION
GO
