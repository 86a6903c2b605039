IF OBJECT_ID('dbo.COUNT_SOFT_BOOKINGS', 'P') IS NOT NULL DROP PROCEDURE dbo.COUNT_SOFT_BOOKINGS
GO
-- Orders and people with somebody in processing are counted anew, by the trigger of the assignments. An order's status
-- follows its shifts.
CREATE PROCEDURE dbo.COUNT_SOFT_BOOKINGS AS
SET NOCOUNT ON
UPDATE dbo.OrderAssignment SET IsBookedSoft = 1, ModifyDatetime = ModifyDatetime WHERE IsBookedSoft = 1
UPDATE O
SET Status = dbo.OrderStatusByNeed(O.Order_ID), ModifyDatetime = O.ModifyDatetime
FROM dbo.OrderMaster O
WHERE O.Order_ID IN (SELECT Order_ID FROM dbo.OrderAssignment WHERE IsBookedSoft = 1)
  AND O.Status <> dbo.OrderStatusByNeed(O.Order_ID)
GO
