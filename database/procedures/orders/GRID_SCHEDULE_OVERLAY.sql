IF OBJECT_ID('dbo.GRID_SCHEDULE_OVERLAY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_SCHEDULE_OVERLAY
GO
-- Compares an order's open days from today on with an employee's availability, a row a day. State: 0 does not match, 1
-- matches, 2 the employee is on it, 3 full. With an assignment, the employee is placed on all matching days instead; who
-- keeps no calendar then counts as free unless another shift is at the same time. With a first day, only from then on,
-- between the assignment's start and its estimated end, and on the days of the week of the last two weeks before: in one
-- of them the employee may have been ill.
CREATE PROCEDURE dbo.GRID_SCHEDULE_OVERLAY @order char(8), @employee char(8), @assignment char(8) = NULL,
  @from datetime = NULL AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @free bit
SET @free = CASE
    WHEN @assignment IS NOT NULL
      AND NOT EXISTS (SELECT * FROM dbo.EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = @employee) THEN 1
    ELSE 0
  END
SELECT S.Start_Date, S.Start_DateTime,
  CASE
    WHEN EXISTS (SELECT * FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P
      JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID
      WHERE P.ORDER_ID = S.ORDER_ID AND P.Start_DateTime = S.Start_DateTime AND A.Employee_ID = @employee) THEN 2
    WHEN (SELECT COUNT(*) FROM dbo.FilledShifts P
      WHERE P.ORDER_ID = S.ORDER_ID AND P.Start_DateTime = S.Start_DateTime) >= S.quantity_needed THEN 3
    WHEN @free = 1 AND NOT EXISTS (SELECT * FROM dbo.ORDER_ASSIGNMENT_SCHEDULE P
      JOIN dbo.OrderAssignment A ON A.Assignment_ID = P.ASSIGNMENT_ID
      JOIN dbo.ORDER_SCHEDULE O ON O.ORDER_ID = P.ORDER_ID AND O.Start_DateTime = P.Start_DateTime
      WHERE A.Employee_ID = @employee
        AND O.Start_DateTime < DATEADD(minute, S.duration_minutes, S.Start_DateTime)
        AND DATEADD(minute, O.duration_minutes, O.Start_DateTime) > S.Start_DateTime) THEN 1
    WHEN SUBSTRING(ISNULL(M.CurrentBitmask, REPLICATE('-', 96)) + ISNULL(N.CurrentBitmask, REPLICATE('-', 96)),
      DATEDIFF(minute, S.Start_Date, S.Start_DateTime) / 15 + 1, (S.duration_minutes + 14) / 15) LIKE '%-%' THEN 0
    ELSE 1
  END AS State
INTO #days
FROM dbo.ORDER_SCHEDULE S
LEFT JOIN dbo.EMPLOYEE_MICRO_AVAILABILITY M ON M.EMPLOYEE_ID = @employee AND M.Start_Date = S.Start_Date
LEFT JOIN dbo.EMPLOYEE_MICRO_AVAILABILITY N
  ON N.EMPLOYEE_ID = @employee AND N.Start_Date = DATEADD(day, 1, S.Start_Date)
WHERE S.ORDER_ID = @order AND S.Start_Date >= dbo.AgencyDay()
IF @assignment IS NULL
  SELECT D.Start_Date, D.State, CASE WHEN T.Open_ = 0 THEN 0 ELSE 100 * T.Matched / T.Open_ END AS PercentMatched,
    T.Open_ AS OpenShifts, T.Open_ - T.Matched AS NotMatched, T.Matched, T.Assigned, T.Filled
  FROM #days D
  CROSS JOIN (SELECT SUM(CASE WHEN State IN (0, 1) THEN 1 ELSE 0 END) AS Open_,
    SUM(CASE WHEN State = 1 THEN 1 ELSE 0 END) AS Matched,
                     SUM(CASE WHEN State = 2 THEN 1 ELSE 0 END) AS Assigned,
                     SUM(CASE WHEN State = 3 THEN 1 ELSE 0 END) AS Filled
                     FROM #days) T
  ORDER BY D.Start_Date
ELSE
BEGIN
  SELECT DATEDIFF(day, W.Start_Date, @from) % 7 AS Before,
    MAX(CASE WHEN P.ASSIGNMENT_ID IS NULL THEN 0 ELSE 1 END) AS Came
  INTO #week
  FROM dbo.ORDER_SCHEDULE W
  JOIN dbo.OrderAssignment A ON A.Assignment_ID = @assignment AND W.Start_Date >= CONVERT(date, A.Start_DateTime)
  LEFT JOIN dbo.ORDER_ASSIGNMENT_SCHEDULE P
    ON P.ORDER_ID = W.ORDER_ID AND P.Start_DateTime = W.Start_DateTime AND P.ASSIGNMENT_ID = @assignment
  WHERE W.ORDER_ID = @order AND W.Start_Date >= DATEADD(day, -14, @from) AND W.Start_Date < @from
  GROUP BY DATEDIFF(day, W.Start_Date, @from) % 7
  IF NOT EXISTS (SELECT * FROM #week WHERE Came = 1) DELETE #week
  BEGIN TRANSACTION
  INSERT INTO dbo.ORDER_ASSIGNMENT_SCHEDULE (ORDER_ID, Start_DateTime, ASSIGNMENT_ID)
  SELECT @order, D.Start_DateTime, @assignment
  FROM #days D
  WHERE D.State = 1
    AND NOT EXISTS (SELECT * FROM #week W WHERE W.Came = 0 AND (W.Before + DATEDIFF(day, @from, D.Start_Date)) % 7 = 0)
    AND NOT EXISTS (SELECT * FROM dbo.OrderAssignment A
      WHERE A.Assignment_ID = @assignment
        AND (D.Start_DateTime >= DATEADD(day, 1, A.End_Actual_Date)
          OR D.Start_Date < @from
          OR @from IS NOT NULL AND D.Start_Date NOT BETWEEN CONVERT(date, A.Start_DateTime) AND A.End_Estimate_Date))
  EXEC dbo.FIX_AVAILABILITY_BITMASK @employee
  COMMIT TRANSACTION
END
GO
