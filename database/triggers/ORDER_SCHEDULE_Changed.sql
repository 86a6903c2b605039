IF OBJECT_ID('dbo.ORDER_SCHEDULE_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.ORDER_SCHEDULE_Changed
GO
-- What follows from an order's schedule: whether it is filled, and all its hours.
CREATE TRIGGER dbo.ORDER_SCHEDULE_Changed ON dbo.ORDER_SCHEDULE FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
UPDATE O SET Status = dbo.OrderStatusByNeed(O.Order_ID), ScheduleHoursTotal = ISNULL(H.Hours, O.ScheduleHoursTotal)
FROM dbo.OrderMaster O
LEFT JOIN (SELECT ORDER_ID, ROUND(SUM(duration_minutes * quantity_needed) / 60.0, 0) AS Hours FROM dbo.ORDER_SCHEDULE
           WHERE ORDER_ID IN (SELECT ORDER_ID FROM inserted UNION SELECT ORDER_ID FROM deleted)
           GROUP BY ORDER_ID) H ON H.ORDER_ID = O.Order_ID
WHERE O.Order_ID IN (SELECT ORDER_ID FROM inserted UNION SELECT ORDER_ID FROM deleted)
GO
