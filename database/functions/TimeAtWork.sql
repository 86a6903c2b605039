IF OBJECT_ID('dbo.TimeAtWork') IS NOT NULL DROP FUNCTION dbo.TimeAtWork
GO
-- From when to when assignments to other orders than this one keep an employee busy. They end as estimated, but whoever is
-- there beyond that may stay for long. Only those with shifts have taken their time off the employee's calendar.
CREATE FUNCTION dbo.TimeAtWork (@employee char(8), @order char(8)) RETURNS TABLE AS RETURN (
SELECT A.Order_ID, A.Start_DateTime AS First_DateTime,
  COALESCE(A.End_Actual_Date, CASE WHEN A.End_Estimate_Date >= dbo.AgencyDay() THEN A.End_Estimate_Date END,
    '99991231') AS Last_Date,
  A.Schedule_Weekly_Hours AS Weekly_Hours,
  CASE
    WHEN EXISTS (SELECT * FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P WHERE P.ASSIGNMENT_ID = A.Assignment_ID) THEN 1
    ELSE 0
  END AS Has_Shifts
FROM dbo.OrderAssignment A
WHERE A.Employee_ID = @employee AND A.Order_ID <> @order)
GO
