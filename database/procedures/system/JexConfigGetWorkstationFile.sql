IF OBJECT_ID('dbo.JexConfigGetWorkstationFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexConfigGetWorkstationFile
GO
-- A file kept for workstations, by its name. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.JexConfigGetWorkstationFile @OSFilename nvarchar(255), @BinaryImage image = NULL AS
SET NOCOUNT ON
SELECT @OSFilename AS OSFilename,
  (SELECT TOP 1 CONVERT(varbinary(max), BinaryImage) FROM dbo.JexSysWorkstationFiles WHERE OSFileName = @OSFilename
    ORDER BY FileKey DESC) AS BinaryImage
GO
