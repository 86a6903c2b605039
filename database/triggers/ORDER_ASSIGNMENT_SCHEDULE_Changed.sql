IF OBJECT_ID('dbo.ORDER_ASSIGNMENT_SCHEDULE_Changed', 'TR') IS NOT NULL
  DROP TRIGGER dbo.ORDER_ASSIGNMENT_SCHEDULE_Changed
GO
-- The order is filled or unfilled when somebody is put on one of its days or taken off.
CREATE TRIGGER dbo.ORDER_ASSIGNMENT_SCHEDULE_Changed ON dbo.ORDER_ASSIGNMENT_SCHEDULE FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
UPDATE dbo.OrderMaster SET Status = dbo.OrderStatusByNeed(Order_ID)
WHERE Order_ID IN (SELECT ORDER_ID FROM inserted UNION SELECT ORDER_ID FROM deleted)
  AND Status <> dbo.OrderStatusByNeed(Order_ID)
GO
