IF OBJECT_ID('dbo.EM_UPDATE_MICRO_AVAIL', 'P') IS NOT NULL DROP PROCEDURE dbo.EM_UPDATE_MICRO_AVAIL
GO
-- Adds a period to an employee's availability (I) or takes it away (D). Periods may end a minute early or run over
-- midnight.
CREATE PROCEDURE dbo.EM_UPDATE_MICRO_AVAIL @starttime datetime, @endtime datetime, @ema_id bigint, @employee_id char(8),
  @mode char(1) AS
SET NOCOUNT, XACT_ABORT ON
DECLARE @day datetime, @first int, @last int
IF @endtime < @starttime SET @endtime = DATEADD(day, 1, @endtime)
SET @day = CONVERT(datetime, CONVERT(char(8), @starttime, 112))
BEGIN TRANSACTION
WHILE @day < @endtime
BEGIN
  SET @first = CASE WHEN @starttime > @day THEN DATEDIFF(minute, @day, @starttime) / 15 + 1 ELSE 1 END
  SET @last = CASE WHEN @endtime < DATEADD(day, 1, @day) THEN (DATEDIFF(minute, @day, @endtime) + 14) / 15 ELSE 96 END
  IF @mode = 'I'
    AND NOT EXISTS (SELECT * FROM dbo.EMPLOYEE_MICRO_AVAILABILITY
      WHERE EMPLOYEE_ID = @employee_id AND Start_Date = @day)
    INSERT INTO dbo.EMPLOYEE_MICRO_AVAILABILITY (EMPLOYEE_ID, Start_Date, available_minutes, Bitmask, CurrentBitmask)
    VALUES (@employee_id, @day, 0, REPLICATE('-', 96), REPLICATE('-', 96))
  IF @last >= @first
    UPDATE dbo.EMPLOYEE_MICRO_AVAILABILITY
    SET Bitmask = STUFF(Bitmask, @first, @last - @first + 1,
      REPLICATE(CASE WHEN @mode = 'I' THEN 'A' ELSE '-' END, @last - @first + 1))
    WHERE EMPLOYEE_ID = @employee_id AND Start_Date = @day
  DELETE dbo.EMPLOYEE_MICRO_AVAILABILITY
  WHERE EMPLOYEE_ID = @employee_id AND Start_Date = @day AND Bitmask NOT LIKE '%A%'
  SET @day = DATEADD(day, 1, @day)
END
EXEC dbo.FIX_AVAILABILITY_BITMASK @employee_id
COMMIT TRANSACTION
GO
