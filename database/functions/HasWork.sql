IF OBJECT_ID('dbo.HasWork') IS NOT NULL DROP FUNCTION dbo.HasWork
GO
-- Whether an assignment has work on any of these days: who is planned by shifts has none in the weeks between them. Before
-- the first shift nobody planned yet, and after the last one the work goes on until the estimated end.
CREATE FUNCTION dbo.HasWork (@assignment char(8), @firstDay datetime, @lastDay datetime) RETURNS bit AS
BEGIN
  DECLARE @first datetime, @next datetime, @last datetime
  SELECT @first = MIN(Start_DateTime), @next = MIN(CASE WHEN Start_DateTime >= @firstDay THEN Start_DateTime END),
    @last = MAX(Start_DateTime)
  FROM dbo.ORDER_ASSIGNMENT_SCHEDULE
  WHERE ASSIGNMENT_ID = @assignment
  RETURN
    CASE
      WHEN EXISTS (SELECT * FROM dbo.OrderAssignment
        WHERE Assignment_ID = @assignment AND End_Actual_Date < CONVERT(date, Start_DateTime)) THEN 0 -- never came
      WHEN @first < @firstDay AND @next >= DATEADD(day, 1, @lastDay) THEN 0
      WHEN @last < @firstDay
        AND EXISTS (SELECT * FROM dbo.OrderAssignment
          WHERE Assignment_ID = @assignment AND End_Estimate_Date < @firstDay) THEN 0
      ELSE 1
    END
END
GO
