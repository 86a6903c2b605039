IF OBJECT_ID('dbo.GRID_ORDER_SCHEDULE_ALL', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_ORDER_SCHEDULE_ALL
GO
-- People needed, placed and missing on each day, over the schedules of all orders of a branch or an owner. An order that
-- has ended needs nobody afterwards.
CREATE PROCEDURE dbo.GRID_ORDER_SCHEDULE_ALL @branch_id nvarchar(8) = NULL, @user_id nvarchar(36) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT S.Start_Date, S.quantity_needed,
  (SELECT COUNT(*) FROM dbo.FilledShifts P
    WHERE P.ORDER_ID = S.ORDER_ID AND P.Start_DateTime = S.Start_DateTime) AS Filled
INTO #shifts -- counted once: there are many after a year
FROM dbo.ORDER_SCHEDULE S
JOIN dbo.OrderMaster O ON O.Order_ID = S.ORDER_ID
WHERE (O.End_Actual_date IS NULL OR S.Start_Date <= O.End_Actual_date)
  AND (ISNULL(@branch_id, '') IN ('', '(ALL)') OR O.branch_id = @branch_id)
  AND (ISNULL(@user_id, '') IN ('', '(ALL)') OR O.User_Owner = @user_id)
SELECT Start_Date AS start_date, SUM(quantity_needed) AS quantity_needed, SUM(Filled) AS quantity_filled,
  SUM(CASE WHEN quantity_needed > Filled THEN quantity_needed - Filled ELSE 0 END) AS quantity_short,
  CONVERT(nvarchar(144),
    CONVERT(nvarchar(12), SUM(Filled)) + ' of ' + CONVERT(nvarchar(12), SUM(quantity_needed))
      + ' assigned') AS NotesInfo
FROM #shifts
GROUP BY Start_Date
ORDER BY Start_Date
GO
