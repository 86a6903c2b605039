IF OBJECT_ID('dbo.AP_GRID_IMPORT_TIMECARD_BATCHES', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GRID_IMPORT_TIMECARD_BATCHES
GO
-- Finished timecard batches with hours of vendors' people that wait to be imported.
CREATE PROCEDURE dbo.AP_GRID_IMPORT_TIMECARD_BATCHES @sort nvarchar(100) = '2' AS
SET NOCOUNT ON
SELECT 0 AS [Select], O.BatchKey AS [Batch ID], MAX(B.Comment) AS Comment, MAX(O.WeekEnding) AS [Week Ending],
  COUNT(DISTINCT O.TimecardKey) AS Timecards, SUM(O.Amount) AS Amount
INTO #rows
FROM dbo.AP_OWED_TIMECARD O
JOIN dbo.AIM_Batch B ON B.BatchKey = O.BatchKey
WHERE O.Amount <> 0
GROUP BY O.BatchKey
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
