IF OBJECT_ID('dbo.FIX_AVAILABILITY_BITMASK', 'P') IS NOT NULL DROP PROCEDURE dbo.FIX_AVAILABILITY_BITMASK
GO
-- Works out anew which quarter hours an employee still has free: those given as available, less the scheduled days.
CREATE PROCEDURE dbo.FIX_AVAILABILITY_BITMASK @employee char(8) AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @place int
IF NOT EXISTS (SELECT * FROM dbo.EMPLOYEE_MICRO_AVAILABILITY WHERE EMPLOYEE_ID = @employee) RETURN
-- A shift over midnight takes time of two days.
SELECT Day,
  CASE WHEN FirstSlot < 1 THEN 1 ELSE FirstSlot END AS FirstSlot,
  CASE WHEN LastSlot > 96 THEN 96 ELSE LastSlot END AS LastSlot,
  ROW_NUMBER() OVER (PARTITION BY Day ORDER BY FirstSlot) AS Place
INTO #taken
FROM (SELECT DATEADD(day, N.Later, S.Start_Date) AS Day,
    DATEDIFF(minute, DATEADD(day, N.Later, S.Start_Date), S.Start_DateTime) / 15 + 1 AS FirstSlot,
    (DATEDIFF(minute, DATEADD(day, N.Later, S.Start_Date), S.Start_DateTime) + ISNULL(S.duration_minutes, 0) + 14)
      / 15 AS LastSlot
  FROM dbo.OrderAssignment A
  JOIN dbo.ORDER_ASSIGNMENT_SCHEDULE P ON P.ASSIGNMENT_ID = A.Assignment_ID
  JOIN dbo.ORDER_SCHEDULE S ON S.ORDER_ID = P.ORDER_ID AND S.Start_DateTime = P.Start_DateTime
  CROSS JOIN (VALUES (0), (1)) N (Later)
  WHERE A.Employee_ID = @employee) T
WHERE LastSlot >= 1 AND FirstSlot <= 96

BEGIN TRANSACTION
UPDATE dbo.EMPLOYEE_MICRO_AVAILABILITY SET CurrentBitmask = Bitmask WHERE EMPLOYEE_ID = @employee
SET @place = 1
WHILE EXISTS (SELECT * FROM #taken WHERE Place = @place)
BEGIN
  UPDATE M
  SET CurrentBitmask = STUFF(M.CurrentBitmask, T.FirstSlot, T.LastSlot - T.FirstSlot + 1,
    REPLICATE('-', T.LastSlot - T.FirstSlot + 1))
  FROM dbo.EMPLOYEE_MICRO_AVAILABILITY M
  JOIN #taken T ON T.Day = M.Start_Date AND T.Place = @place
  WHERE M.EMPLOYEE_ID = @employee
  SET @place = @place + 1
END
UPDATE dbo.EMPLOYEE_MICRO_AVAILABILITY SET available_minutes = 15 * LEN(REPLACE(CurrentBitmask, '-', ''))
WHERE EMPLOYEE_ID = @employee
UPDATE V -- the calendar says from when to when
SET Last_Date_Available = CASE WHEN V.Last_Date_Available IS NOT NULL THEN M.LastDay END,
  First_Date_Available = CASE
    WHEN V.First_Date_Available < dbo.AgencyDay() THEN V.First_Date_Available
    ELSE M.FirstDay
  END
FROM dbo.EmployeeAvailability V
JOIN (SELECT EMPLOYEE_ID, MIN(Start_Date) AS FirstDay, MAX(Start_Date) AS LastDay
  FROM dbo.EMPLOYEE_MICRO_AVAILABILITY
  WHERE EMPLOYEE_ID = @employee AND Start_Date >= dbo.AgencyDay()
  GROUP BY EMPLOYEE_ID) M ON M.EMPLOYEE_ID = V.Employee_ID
WHERE V.Last_Date_Available <> M.LastDay
  OR V.First_Date_Available >= dbo.AgencyDay() AND V.First_Date_Available <> M.FirstDay
COMMIT TRANSACTION
GO
