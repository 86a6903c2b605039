IF OBJECT_ID('dbo.JexOA_PLACE_TAKEN', 'P') IS NOT NULL DROP PROCEDURE dbo.JexOA_PLACE_TAKEN
GO
-- Asked within the transaction that places an employee, before the assignment is written: makes others who want the
-- same order or employee wait until it has ended, and answers what has changed since the counts given were shown:
-- somebody took the order's last place, or the employee. One text, nothing when all is as it was. Refused when the order
-- has been closed.
CREATE PROCEDURE dbo.JexOA_PLACE_TAKEN @order char(8), @employee char(8), @onOrder int, @ofEmployee int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @lock nvarchar(40), @free int, @who nvarchar(600)
SET @lock = 'Place on order ' + @order
EXEC @free = sp_getapplock @lock, 'Exclusive', 'Transaction', 15000
SET @lock = 'Place of employee ' + @employee
IF @free >= 0 EXEC @free = sp_getapplock @lock, 'Exclusive', 'Transaction', 15000
IF @free < 0
BEGIN
  RAISERROR ('Someone else is placing employees on this order right now. Please save again.', 16, 1)
  RETURN
END
IF EXISTS (SELECT * FROM dbo.OrderMaster
  WHERE Order_ID = @order AND End_Actual_date IS NOT NULL AND End_Actual_Reason > '')
BEGIN
  RAISERROR ('Someone has just closed this order. Nobody can be assigned to it any more.', 16, 1)
  RETURN
END
SELECT TOP 1 @who = 'The last opening on this order has just been filled: ' + RTRIM(E.First_Name) + ' '
  + RTRIM(E.Last_Name) + ' was assigned by ' + ISNULL(RTRIM(A.CreateUser), 'someone') + ' at '
  + LTRIM(RIGHT(CONVERT(nvarchar(26), A.CreateDatetime, 100), 7)) + '.'
FROM dbo.OrderMaster O
JOIN dbo.OrderAssignment A ON A.Order_ID = O.Order_ID AND A.End_Actual_Date IS NULL
JOIN dbo.EmployeeMaster E ON E.Employee_ID = A.Employee_ID
WHERE O.Order_ID = @order
  AND O.OrderType = 'T'
  AND O.Quantity_Active_Count > @onOrder
  AND O.Quantity_Active_Count >= O.quantity_needed
  AND NOT EXISTS (SELECT * FROM dbo.ORDER_SCHEDULE S WHERE S.ORDER_ID = O.Order_ID)
ORDER BY A.CreateDatetime DESC, A.Assignment_ID DESC
IF @who IS NULL
  SELECT TOP 1 @who = RTRIM(E.First_Name) + ' ' + RTRIM(E.Last_Name) + ' has just been assigned to '
    + ISNULL(RTRIM(C.Customer_Name), 'another customer') + ' by ' + ISNULL(RTRIM(A.CreateUser), 'someone') + ' at '
    + LTRIM(RIGHT(CONVERT(nvarchar(26), A.CreateDatetime, 100), 7)) + '.'
  FROM dbo.EmployeeMaster E
  JOIN dbo.OrderAssignment A ON A.Employee_ID = E.Employee_ID AND A.End_Actual_Date IS NULL
  JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID
  LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = O.Customer_ID
  WHERE E.Employee_ID = @employee AND E.Assignment_Active_Count + E.Assignment_Active_SoftBooked_Count > @ofEmployee
  ORDER BY A.CreateDatetime DESC, A.Assignment_ID DESC
SELECT @who AS Taken WHERE @who IS NOT NULL
GO
