IF OBJECT_ID('dbo.JexSetBinaryFile', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSetBinaryFile
GO
-- Stores a settings file that workstations copy.
CREATE PROCEDURE dbo.JexSetBinaryFile @FileName nvarchar(50), @BinaryImage image = NULL,
  @FileDateTime datetime = NULL AS
SET NOCOUNT ON
IF dbo.IsAdministrator() = 0
BEGIN
  RAISERROR ('Only administrators can do this.', 16, 1)
  RETURN
END
UPDATE dbo.CFG_SystemFile SET BinaryImage = @BinaryImage, FileDateTime = ISNULL(@FileDateTime, GETDATE())
WHERE Extension = @FileName
IF @@ROWCOUNT = 0
  INSERT INTO dbo.CFG_SystemFile (Extension, BinaryImage, FileDateTime)
  VALUES (@FileName, @BinaryImage, ISNULL(@FileDateTime, GETDATE()))
GO
