IF OBJECT_ID('dbo.JexUpLoad', 'P') IS NOT NULL DROP PROCEDURE dbo.JexUpLoad
GO
-- Fills a workstation file whose row was made before.
CREATE PROCEDURE dbo.JexUpLoad @OSFilename varchar(255), @BinaryImage image = NULL AS
SET NOCOUNT ON
UPDATE dbo.JexSysWorkstationFiles SET BinaryImage = @BinaryImage, FileDateTime = GETDATE() WHERE OSFileName = @OSFilename
GO
