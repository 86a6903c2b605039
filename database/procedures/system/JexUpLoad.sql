IF OBJECT_ID('dbo.JexUpLoad', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUpLoad
GO
-- Fills a workstation file whose row was made before. Users may store resume templates; what workstations install comes
-- from administrators.
CREATE PROCEDURE dbo.JexUpLoad @OSFilename nvarchar(255), @BinaryImage image = NULL AS
SET NOCOUNT ON
IF @OSFilename NOT LIKE 'RESUME:%' AND dbo.IsAdministrator() = 0
BEGIN
  RAISERROR ('Only administrators can do this.', 16, 1)
  RETURN
END
UPDATE dbo.JexSysWorkstationFiles SET BinaryImage = @BinaryImage, FileDateTime = GETDATE()
WHERE OSFileName = @OSFilename
GO
