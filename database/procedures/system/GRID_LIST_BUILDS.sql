IF OBJECT_ID('dbo.GRID_LIST_BUILDS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_BUILDS
GO
-- The program packages kept for workstations, one row a build, the newest last.
CREATE PROCEDURE dbo.GRID_LIST_BUILDS @sort nvarchar(100) = '1' AS
SET NOCOUNT ON
SELECT Build, MAX(FileDateTime) AS Uploaded, COUNT(*) AS Files
INTO #rows
FROM (SELECT CASE WHEN OSFileName LIKE 'SQL:%' THEN SUBSTRING(OSFileName, 6, 5)
  WHEN OSFileName LIKE 'REP:%' THEN SUBSTRING(OSFileName, 5, 5)
             ELSE LEFT(OSFileName, 5) END AS Build, FileDateTime
      FROM dbo.JexSysWorkstationFiles
      WHERE OSFileName LIKE 'SQL:%' OR OSFileName LIKE 'REP:_____:%' OR OSFileName LIKE '_____SETUP.EXE') F
GROUP BY Build
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
