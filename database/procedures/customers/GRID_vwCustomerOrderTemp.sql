IF OBJECT_ID('dbo.GRID_vwCustomerOrderTemp', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerOrderTemp
GO
-- Temporary orders of a customer, the latest first. Active: YES while people work on it.
CREATE PROCEDURE dbo.GRID_vwCustomerOrderTemp @sort nvarchar(100) = '3 DESC', @customer char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT O.Position_Title AS Position, D.Division_Name AS Division,
  DATEADD(day, DATEDIFF(day, 0, O.Start_DateTime), 0) AS Start, O.End_Estimate_Date AS [Estimated End],
  S.Description AS Status, O.quantity_needed AS Needed,
       CASE
       WHEN EXISTS (SELECT * FROM dbo.OrderAssignment A
       WHERE A.Order_ID = O.Order_ID AND A.End_Actual_Date IS NULL) THEN 'YES' ELSE '' END AS Active,
       O.Quantity_Active_Count AS Filled, O.Assignment_Active_SoftBooked_Count AS [Soft Booked], O.User_Owner AS Owner,
       O.Order_ID AS [Order ID]
INTO #rows
FROM dbo.OrderMaster O
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = O.Division_ID
LEFT JOIN dbo.IO_OrderStatus S ON S.Code = O.Status
WHERE O.Customer_ID = @customer AND O.OrderType = 'T'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
