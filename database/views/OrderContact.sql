IF OBJECT_ID('dbo.OrderContact') IS NOT NULL DROP FUNCTION dbo.OrderContact
GO
-- Whom to write to about an order: who called, else whom people report to, else their supervisor.
CREATE FUNCTION dbo.OrderContact (@order char(8)) RETURNS char(8) AS
BEGIN
  RETURN (SELECT TOP 1 C.Contact_ID
    FROM dbo.OrderMaster O
    JOIN dbo.PresentContacts C ON C.Customer_ID = O.Customer_ID
      AND C.Contact_ID IN (O.TakenContactKey, O.StartContactKey, O.SupervisorContactKey)
    WHERE O.Order_ID = @order
    ORDER BY CASE C.Contact_ID WHEN O.TakenContactKey THEN 1 WHEN O.StartContactKey THEN 2 ELSE 3 END)
END
GO
