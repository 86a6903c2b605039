IF OBJECT_ID('dbo.GRID_vwCustomerOrderPast', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwCustomerOrderPast
GO
-- Orders of a customer other than the given one, the latest first.
CREATE PROCEDURE dbo.GRID_vwCustomerOrderPast @sort nvarchar(100) = '3 DESC', @customer char(8) = NULL,
  @order char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT K.Description AS Kind, ISNULL(O.Position_Title, J.Billing_Description) AS Position,
  DATEADD(day, DATEDIFF(day, 0, O.Start_DateTime), 0) AS Start, O.End_Actual_date AS [End],
  (SELECT COUNT(*) FROM dbo.OrderAssignment A WHERE A.Order_ID = O.Order_ID) AS Employees,
  S.Description AS Status, O.User_Owner AS Owner, O.Order_ID AS [Order ID]
INTO #rows
FROM dbo.OrderMaster O
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
LEFT JOIN dbo.CodeOrderType K ON K.Code = O.OrderType
LEFT JOIN dbo.IO_OrderStatus S ON S.Code = O.Status
WHERE O.Customer_ID = @customer AND O.Order_ID <> ISNULL(@order, '')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
