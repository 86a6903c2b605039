IF OBJECT_ID('dbo.GL_PERIOD_DESIGN', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_PERIOD_DESIGN
GO
-- Makes the periods of a year: Y one, Q quarters, M months, S half months, B two weeks, W weeks (both ending on the
-- given day, 1 Sunday to 7 Saturday), C so many days each. A rest of up to three days belongs to the last one.
CREATE PROCEDURE dbo.GL_PERIOD_DESIGN @corporation int, @year int, @start datetime, @type char(1), @weekday int = 7,
  @days int = 7 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
IF @type = 'C' AND ISNULL(@days, 0) < 1
BEGIN
  RAISERROR ('A period must have at least one day.', 16, 1)
  RETURN
END
DECLARE @number int, @from datetime, @to datetime, @end datetime, @months int
SELECT @number = 1, @from = @start, @end = DATEADD(day, -1, DATEADD(year, 1, @start)), @months = CASE @type
  WHEN 'Y' THEN 12 WHEN 'Q' THEN 3 WHEN 'M' THEN 1 END
WHILE @from <= @end
BEGIN
  SET @to =
    CASE
      WHEN @months IS NOT NULL THEN DATEADD(day, -1, DATEADD(month, @months * @number, @start))
      WHEN @type = 'S'
        THEN CASE
            WHEN @number % 2 = 1 THEN DATEADD(day, 14, DATEADD(month, @number / 2, @start))
            ELSE DATEADD(day, -1, DATEADD(month, @number / 2, @start))
          END
      WHEN @type = 'C' THEN DATEADD(day, @days - 1, @from)
      ELSE DATEADD(day,
        (@weekday - 1 - DATEDIFF(day, '19000107', @from) % 7 + 7) % 7 + CASE WHEN @type = 'B' THEN 7 ELSE 0 END,
        @from)
    END
  IF @to > @end
    OR @type IN ('B', 'W', 'C') AND DATEDIFF(day, @to, @end) < CASE WHEN @type = 'C' AND @days < 7 THEN 1 ELSE 4 END
    SET @to = @end
  INSERT INTO dbo.GL_PERIOD (Corporation, fiscal_year, Period, period_name, Start_Date, End_Date)
  VALUES (@corporation, @year, @number,
    CASE @type
      WHEN 'Y' THEN 'Year ' + CONVERT(nvarchar(4), @year)
      WHEN 'Q' THEN 'Quarter ' + CONVERT(nvarchar(2), @number)
      WHEN 'M' THEN DATENAME(month, @from) + ' ' + DATENAME(year, @from)
      ELSE CONVERT(nvarchar(5), @from, 101) + ' to ' + CONVERT(nvarchar(5), @to, 101)
    END,
    @from, @to)
  SELECT @number = @number + 1, @from = DATEADD(day, 1, @to)
END
GO
