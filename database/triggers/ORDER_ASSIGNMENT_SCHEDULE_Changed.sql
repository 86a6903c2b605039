IF OBJECT_ID('dbo.ORDER_ASSIGNMENT_SCHEDULE_Changed', 'TR') IS NOT NULL
  DROP TRIGGER dbo.ORDER_ASSIGNMENT_SCHEDULE_Changed
GO
-- The order is filled or unfilled when somebody is put on one of its days or taken off. An assignment lasts at least
-- from its first shift to its last one: timecards are expected from its start on, and lists tell who ends when.
CREATE TRIGGER dbo.ORDER_ASSIGNMENT_SCHEDULE_Changed ON dbo.ORDER_ASSIGNMENT_SCHEDULE FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
UPDATE A
SET Start_DateTime = CASE WHEN S.FirstShift < A.Start_DateTime THEN S.FirstShift ELSE A.Start_DateTime END,
  End_Estimate_Date = CASE WHEN S.LastDay > A.End_Estimate_Date THEN S.LastDay ELSE A.End_Estimate_Date END
FROM dbo.OrderAssignment A
JOIN (SELECT ASSIGNMENT_ID, MIN(Start_DateTime) AS FirstShift, CONVERT(date, MAX(Start_DateTime)) AS LastDay
  FROM inserted
  GROUP BY ASSIGNMENT_ID) S ON S.ASSIGNMENT_ID = A.Assignment_ID
WHERE S.FirstShift < A.Start_DateTime OR S.LastDay > A.End_Estimate_Date
UPDATE dbo.OrderMaster SET Status = dbo.OrderStatusByNeed(Order_ID)
WHERE Order_ID IN (SELECT ORDER_ID FROM inserted UNION SELECT ORDER_ID FROM deleted)
  AND Status <> dbo.OrderStatusByNeed(Order_ID)
GO
