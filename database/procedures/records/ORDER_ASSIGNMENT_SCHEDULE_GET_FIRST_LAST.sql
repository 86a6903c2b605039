IF OBJECT_ID('dbo.ORDER_ASSIGNMENT_SCHEDULE_GET_FIRST_LAST', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ORDER_ASSIGNMENT_SCHEDULE_GET_FIRST_LAST
GO
-- The first and the last shift of an employee's assignment with the advanced schedule; no row without one.
CREATE PROCEDURE dbo.ORDER_ASSIGNMENT_SCHEDULE_GET_FIRST_LAST @assignment char(8), @employee char(8) AS
SET NOCOUNT ON
SELECT MIN(S.Start_DateTime) AS FirstDate, MAX(S.Start_DateTime) AS LastDate
FROM dbo.ORDER_ASSIGNMENT_SCHEDULE S JOIN dbo.OrderAssignment A ON A.Assignment_ID = S.ASSIGNMENT_ID
WHERE S.ASSIGNMENT_ID = @assignment AND A.Employee_ID = @employee
HAVING COUNT(*) > 0
GO
