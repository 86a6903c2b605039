IF OBJECT_ID('dbo.GRID_ORDER_SCHEDULE', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_ORDER_SCHEDULE
GO
-- The scheduled days of an order: how many people are needed, placed and missing, and how many stand on them when those
-- who are still in processing count, too.
CREATE PROCEDURE dbo.GRID_ORDER_SCHEDULE @order_id char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT S.Start_DateTime AS start_datetime, S.duration_minutes, S.quantity_needed, C.Filled AS quantity_filled,
  (SELECT COUNT(*) FROM dbo.ORDER_ASSIGNMENT_SCHEDULE A
    WHERE A.ORDER_ID = S.ORDER_ID AND A.Start_DateTime = S.Start_DateTime) AS people,
  CASE WHEN S.quantity_needed > C.Filled THEN S.quantity_needed - C.Filled ELSE 0 END AS quantity_short,
  CONVERT(decimal(9,2), S.duration_minutes / 60.0) AS scheduled_hours,
  CONVERT(nvarchar(144),
    CONVERT(nvarchar(12), C.Filled) + ' of ' + CONVERT(nvarchar(12), S.quantity_needed) + ' assigned') AS GridNote,
  CASE WHEN S.quantity_needed > C.Filled THEN 'oitShort' ELSE 'oitFull' END AS PlannerItemType
FROM dbo.ORDER_SCHEDULE S
CROSS APPLY (SELECT COUNT(*) AS Filled
  FROM dbo.FilledShifts P
  WHERE P.ORDER_ID = S.ORDER_ID AND P.Start_DateTime = S.Start_DateTime) C
WHERE S.ORDER_ID = @order_id
ORDER BY S.Start_DateTime
GO
