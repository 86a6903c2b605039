IF OBJECT_ID('dbo.ORDER_ASSIGNMENT_SCHEDULE_DELETE', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ORDER_ASSIGNMENT_SCHEDULE_DELETE
GO
-- Takes an assignment off a scheduled day of its order.
CREATE PROCEDURE dbo.ORDER_ASSIGNMENT_SCHEDULE_DELETE @order char(8), @start datetime, @assignment char(8),
  @employee char(8) = NULL AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
DELETE dbo.ORDER_ASSIGNMENT_SCHEDULE WHERE ORDER_ID = @order AND Start_DateTime = @start AND ASSIGNMENT_ID = @assignment
SELECT @employee = Employee_ID FROM dbo.OrderAssignment WHERE Assignment_ID = @assignment
EXEC dbo.FIX_AVAILABILITY_BITMASK @employee
COMMIT TRANSACTION
GO
