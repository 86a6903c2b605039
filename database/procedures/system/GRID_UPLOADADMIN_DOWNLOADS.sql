IF OBJECT_ID('dbo.GRID_UPLOADADMIN_DOWNLOADS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_UPLOADADMIN_DOWNLOADS
GO
-- How far workstations have fetched the package of a build. Mode: FINISHED, UNFINISHED or ALL.
CREATE PROCEDURE dbo.GRID_UPLOADADMIN_DOWNLOADS @sort nvarchar(100), @Build nvarchar(20), @Mode nvarchar(20) = 'ALL' AS
SET NOCOUNT ON
SELECT ComputerName AS Workstation, Message AS Progress, LogDateTime AS Changed
INTO #rows
FROM dbo.JexAutoUpdateLog
WHERE Message LIKE @Build + 'SETUP.EXE%'
  AND (@Mode = 'ALL'
    OR @Mode = 'FINISHED' AND Message LIKE '%COMPLETE%'
    OR @Mode = 'UNFINISHED' AND Message NOT LIKE '%COMPLETE%')
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
