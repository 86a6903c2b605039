IF OBJECT_ID('dbo.ORDER_ASSIGNMENT_SCHEDULE_GET_CALENDAR', 'P') IS NOT NULL
  DROP PROCEDURE dbo.ORDER_ASSIGNMENT_SCHEDULE_GET_CALENDAR
GO
-- The calendar of an assignment. status_flag: 0 on this day, 1 the employee is on it by another assignment, 2 on
-- another order, 3 a day of the order that still has a place for the employee.
CREATE PROCEDURE dbo.ORDER_ASSIGNMENT_SCHEDULE_GET_CALENDAR @assignment_id char(8), @employee_id char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @order char(8)
SELECT @order = Order_ID FROM dbo.OrderAssignment WHERE Assignment_ID = @assignment_id
SELECT O.branch_id, S.Start_DateTime AS start_datetime, ISNULL(M.Assignment_ID, '') AS assignment_id,
  S.ORDER_ID AS order_id, @employee_id AS employee_id,
  CASE
    WHEN M.Assignment_ID IS NULL THEN 3
    WHEN M.Assignment_ID = @assignment_id THEN 0
    WHEN S.ORDER_ID = @order THEN 1
    ELSE 2
  END AS status_flag,
  S.duration_minutes,
  CONVERT(nvarchar(256), ISNULL(RTRIM(C.Customer_Name), '') + ': ' + ISNULL(RTRIM(O.Position_Title), '')) AS GridNote
FROM dbo.ORDER_SCHEDULE S
JOIN dbo.OrderMaster O ON O.Order_ID = S.ORDER_ID
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
LEFT JOIN (SELECT P.ORDER_ID, P.Start_DateTime, MIN(P.ASSIGNMENT_ID) AS Assignment_ID
  FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P
  JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID AND A.Employee_ID = @employee_id
  GROUP BY P.ORDER_ID, P.Start_DateTime) M ON M.ORDER_ID = S.ORDER_ID AND M.Start_DateTime = S.Start_DateTime
WHERE M.Assignment_ID IS NOT NULL
  OR (S.ORDER_ID = @order
    AND S.quantity_needed > (SELECT COUNT(*) FROM dbo.FilledShifts T
      WHERE T.ORDER_ID = S.ORDER_ID AND T.Start_DateTime = S.Start_DateTime))
ORDER BY S.Start_DateTime
GO
