IF OBJECT_ID('dbo.GRID_ORDER_SCHEDULE_DATE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_ORDER_SCHEDULE_DATE
GO
-- Who is placed on a day: everybody of an order, or one employee on any order.
CREATE PROCEDURE dbo.GRID_ORDER_SCHEDULE_DATE @sort nvarchar(100) = '1', @order char(8) = NULL, @day datetime = NULL,
  @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SET @day = DATEADD(day, DATEDIFF(day, 0, @day), 0)
IF @employee IS NOT NULL SET @order = NULL
SELECT RTRIM(E.Last_Name) + ', ' + RTRIM(E.First_Name) AS [Employee Name], A.Employee_ID AS [Employee ID],
  (SELECT COUNT(*) FROM dbo.ORDER_ASSIGNMENT_SCHEDULE D WHERE D.ASSIGNMENT_ID = A.Assignment_ID) AS [Day Count],
  A.Assignment_ID AS [Assignment ID], A.Order_ID AS [Order ID]
INTO #rows
FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P
JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
WHERE P.Start_DateTime >= @day
  AND P.Start_DateTime < DATEADD(day, 1, @day)
  AND P.ORDER_ID = ISNULL(@order, P.ORDER_ID)
  AND A.Employee_ID = ISNULL(@employee, A.Employee_ID)
OPTION (RECOMPILE)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
