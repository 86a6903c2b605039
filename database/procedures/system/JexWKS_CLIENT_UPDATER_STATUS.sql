IF OBJECT_ID('dbo.JexWKS_CLIENT_UPDATER_STATUS', 'P') IS NOT NULL DROP PROCEDURE dbo.JexWKS_CLIENT_UPDATER_STATUS
GO
-- The program package for a workstation: whether it must be fetched now, and its name; no name when there is nothing
-- newer than the running build. Who is behind gets a build that the database accepts: the newest one may be waiting for
-- the next update. Everybody else fetches that one beforehand.
CREATE PROCEDURE dbo.JexWKS_CLIENT_UPDATER_STATUS @Build nvarchar(20) AS
SET NOCOUNT ON
DECLARE @file nvarchar(255), @least nvarchar(254), @most nvarchar(254), @isRequired int
SELECT @least = ValueString FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\BuildMin'
SELECT @most = ValueString FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\BuildMax'
SET @isRequired = CASE WHEN @least > @Build THEN 1 ELSE 0 END
SELECT @file = MAX(OSFileName)
FROM dbo.JexSysWorkstationFiles
WHERE OSFileName LIKE '_____SETUP.EXE' AND LEFT(OSFileName, 5) > @Build
  AND (@isRequired = 0 OR LEFT(OSFileName, 5) BETWEEN @least AND @most)
SELECT @isRequired AS IsRequiredNow, ISNULL(@file, '') AS OSFileName
GO
