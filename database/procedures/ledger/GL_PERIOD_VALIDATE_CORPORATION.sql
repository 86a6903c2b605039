IF OBJECT_ID('dbo.GL_PERIOD_VALIDATE_CORPORATION', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_PERIOD_VALIDATE_CORPORATION
GO
-- Raises an error when the periods of a corporation overlap, leave a gap, end before they begin or are not numbered
-- from 1.
CREATE PROCEDURE dbo.GL_PERIOD_VALIDATE_CORPORATION @corporation int AS
SET NOCOUNT ON
SELECT fiscal_year, Period, Start_Date, End_Date, ROW_NUMBER() OVER (ORDER BY Start_Date, Period) AS Place,
  ROW_NUMBER() OVER (PARTITION BY fiscal_year ORDER BY Start_Date, Period) AS Number
INTO #periods FROM dbo.GL_PERIOD WHERE Corporation = @corporation
IF EXISTS (SELECT * FROM #periods WHERE End_Date < Start_Date)
  RAISERROR ('The end date of a period is before its start date.', 16, 1)
ELSE IF EXISTS (SELECT * FROM #periods WHERE Period <> Number)
  RAISERROR ('Periods must be numbered by date, starting with 1.', 16, 1)
ELSE IF EXISTS (SELECT * FROM #periods P JOIN #periods N ON N.Place = P.Place + 1
  WHERE DATEDIFF(day, P.End_Date, N.Start_Date) <> 1)
  RAISERROR ('Each period must start the day after the previous period ends.', 16, 1)
GO
