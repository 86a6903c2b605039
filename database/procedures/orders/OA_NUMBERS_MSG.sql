IF OBJECT_ID('dbo.OA_NUMBERS_MSG', 'P') IS NOT NULL DROP PROCEDURE dbo.OA_NUMBERS_MSG
GO
-- The numbers behind an assignment: for a label (L) those that users know it by, for a dialog (D) a hint when the order
-- has more people than it asked for, without those who leave before the assignment starts. Of an order that is
-- scheduled day by day each day has its own number, and those of the assignment count.
CREATE PROCEDURE dbo.OA_NUMBERS_MSG @assignment char(8), @form char(1) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT
  CASE
    WHEN @form = 'L'
      THEN 'Assignment ' + CONVERT(nvarchar(12), A.AssignmentNumber) + ', employee '
        + CONVERT(nvarchar(12), ISNULL(E.EmployeeNumber, 0))
    WHEN O.OrderType = 'T'
      AND O.Quantity_Active_Count - L.Leaving > O.quantity_needed
      AND NOT EXISTS (SELECT * FROM dbo.ORDER_SCHEDULE S WHERE S.ORDER_ID = O.Order_ID)
      THEN 'This order needs ' + CONVERT(nvarchar(12), O.quantity_needed) + ' and now has '
        + CONVERT(nvarchar(12), O.Quantity_Active_Count) + ' people.'
    ELSE ISNULL((SELECT TOP 1 'On ' + dbo.fmt_date(C.Day) + ' this order needs ' + CONVERT(nvarchar(12), C.Needed)
          + ' and now has ' + CONVERT(nvarchar(12), C.Assigned) + ' people.'
        FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P
        JOIN dbo.OrderCalendarRows C ON C.[Order ID] = P.ORDER_ID AND C.Start = P.Start_DateTime
        WHERE P.ASSIGNMENT_ID = @assignment AND C.Day >= dbo.AgencyDay() AND C.Assigned > C.Needed
        ORDER BY C.Day),
      '')
  END AS Message
FROM dbo.OrderAssignment A
JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
CROSS APPLY (SELECT COUNT(*) AS Leaving
  FROM dbo.OrderAssignment B
  WHERE B.Order_ID = A.Order_ID
    AND B.End_Actual_Date IS NULL
    AND B.End_Estimate_Date >= dbo.AgencyDay()
    AND DATEADD(day, 1, B.End_Estimate_Date) <= A.Start_DateTime
    AND B.IsBookedSoft <= dbo.ConfigYes('Korvel\OM\Lookup\IncludeSoftBookIntoCounts')) L
WHERE A.Assignment_ID = @assignment
GO
