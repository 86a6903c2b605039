IF OBJECT_ID('dbo.GRID_LIST_GL_PERIODS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_GL_PERIODS
GO
-- Periods of a corporation's year.
CREATE PROCEDURE dbo.GRID_LIST_GL_PERIODS @sort nvarchar(100) = '2', @corporation int = NULL, @year int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT period_name AS Period, Period AS [Period Number], Start_Date AS [Start Date], End_Date AS [End Date],
  CONVERT(int, ap_closed) AS ap_closed, CONVERT(int, ar_closed) AS ar_closed, CONVERT(int, pr_closed) AS pr_closed,
  CONVERT(int, gl_closed) AS gl_closed
INTO #rows
FROM dbo.GL_PERIOD
WHERE Corporation = @corporation AND fiscal_year = @year
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
