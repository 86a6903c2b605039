IF OBJECT_ID('dbo.ORDER_SCHEDULE_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.ORDER_SCHEDULE_Changed
GO
-- What follows from an order's schedule: whether it is filled, from when to when it lasts, how many people it needs at
-- most, and all its hours. Lists and the search for candidates go by these. Where people have worked before the first
-- shift, the order began when it did.
CREATE TRIGGER dbo.ORDER_SCHEDULE_Changed ON dbo.ORDER_SCHEDULE FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
UPDATE O SET ScheduleHoursTotal = ISNULL(S.Hours, O.ScheduleHoursTotal),
  Start_DateTime =
    CASE
      WHEN S.FirstShift IS NULL THEN O.Start_DateTime
      WHEN O.Start_DateTime < S.FirstShift
        AND EXISTS (SELECT * FROM dbo.OrderAssignment A
          WHERE A.Order_ID = O.Order_ID AND A.Start_DateTime < S.FirstShift AND A.Start_DateTime < dbo.AgencyDay())
        THEN O.Start_DateTime
      ELSE S.FirstShift
    END,
  End_Estimate_Date = ISNULL(S.LastDay, O.End_Estimate_Date), quantity_needed = ISNULL(S.Needed, O.quantity_needed)
FROM dbo.OrderMaster O
LEFT JOIN (SELECT ORDER_ID, ROUND(SUM(duration_minutes * quantity_needed) / 60.0, 0) AS Hours,
             MIN(Start_DateTime) AS FirstShift, MAX(Start_Date) AS LastDay, MAX(quantity_needed) AS Needed
           FROM dbo.ORDER_SCHEDULE
           WHERE ORDER_ID IN (SELECT ORDER_ID FROM inserted UNION SELECT ORDER_ID FROM deleted)
           GROUP BY ORDER_ID) S ON S.ORDER_ID = O.Order_ID
WHERE O.Order_ID IN (SELECT ORDER_ID FROM inserted UNION SELECT ORDER_ID FROM deleted)
UPDATE dbo.OrderMaster SET Status = dbo.OrderStatusByNeed(Order_ID) -- which asks how long the order lasts
WHERE Order_ID IN (SELECT ORDER_ID FROM inserted UNION SELECT ORDER_ID FROM deleted)
  AND Status <> dbo.OrderStatusByNeed(Order_ID)
GO
