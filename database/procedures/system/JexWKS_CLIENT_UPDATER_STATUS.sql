IF OBJECT_ID('dbo.JexWKS_CLIENT_UPDATER_STATUS', 'P') IS NOT NULL DROP PROCEDURE dbo.JexWKS_CLIENT_UPDATER_STATUS
GO
-- The newest program package for a workstation: whether it must be fetched now, and its name; no name when there is
-- nothing newer than the running build.
CREATE PROCEDURE dbo.JexWKS_CLIENT_UPDATER_STATUS @Build nvarchar(20) AS
SET NOCOUNT ON
DECLARE @file nvarchar(255), @isRequired int
SELECT @file = MAX(OSFileName)
FROM dbo.JexSysWorkstationFiles
WHERE OSFileName LIKE '_____SETUP.EXE' AND LEFT(OSFileName, 5) > @Build
SET @isRequired = 0
IF EXISTS (SELECT * FROM dbo.JexSysConfig WHERE ConfigKey = 'Korvel\BuildMin' AND ValueString > @Build)
  SET @isRequired = 1
SELECT @isRequired AS IsRequiredNow, ISNULL(@file, '') AS OSFileName
GO
