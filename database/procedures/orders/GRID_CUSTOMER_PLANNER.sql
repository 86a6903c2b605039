IF OBJECT_ID('dbo.GRID_CUSTOMER_PLANNER', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_CUSTOMER_PLANNER
GO
-- Scheduled days of the orders of a customer, with the people needed and assigned.
CREATE PROCEDURE dbo.GRID_CUSTOMER_PLANNER @sort nvarchar(100) = '1', @customer char(8) = NULL,
  @from datetime = '19000101', @to datetime = '99991231' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT S.Start_DateTime AS Start, DATEADD(minute, S.duration_minutes, S.Start_DateTime) AS [End],
  S.ORDER_ID AS [Order ID], S.quantity_needed AS Needed, C.Assigned,
       CASE WHEN S.quantity_needed > C.Assigned THEN S.quantity_needed - C.Assigned ELSE 0 END AS Short,
       O.Position_Title AS Position, D.Division_Name AS Division
INTO #rows
FROM dbo.ORDER_SCHEDULE S
JOIN dbo.OrderMaster O ON O.Order_ID = S.ORDER_ID
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.CustomerMaster M ON M.Customer_ID = O.Customer_ID
CROSS APPLY (SELECT COUNT(*) AS Assigned FROM dbo.ORDER_ASSIGNMENT_SCHEDULE A
  WHERE A.ORDER_ID = S.ORDER_ID AND A.Start_DateTime = S.Start_DateTime) C
WHERE O.Customer_ID = @customer AND S.Start_Date BETWEEN @from AND @to
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
