IF OBJECT_ID('dbo.BINARY_WSF_MERGE_ROW', 'P') IS NOT NULL DROP PROCEDURE dbo.BINARY_WSF_MERGE_ROW
GO
-- Puts the pieces of a large workstation file together: the first one starts the target row, the others are added to
-- it.
CREATE PROCEDURE dbo.BINARY_WSF_MERGE_ROW @RowKeySource nvarchar(255), @RowKeyTarget nvarchar(255), @IsAppend int AS
SET NOCOUNT, XACT_ABORT ON
IF dbo.IsAdministrator() = 0
BEGIN
  RAISERROR ('Only administrators can do this.', 16, 1)
  RETURN
END
DECLARE @piece varbinary(max)
SELECT @piece = CONVERT(varbinary(max), BinaryImage) FROM dbo.JexSysWorkstationFiles WHERE OSFileName = @RowKeySource
BEGIN TRANSACTION
IF @IsAppend = 0
BEGIN
  DELETE FROM dbo.JexSysWorkstationFiles WHERE OSFileName = @RowKeyTarget
  INSERT INTO dbo.JexSysWorkstationFiles (OSFileName, BinaryImage, FileDateTime)
  VALUES (@RowKeyTarget, @piece, GETDATE())
END
ELSE
  UPDATE dbo.JexSysWorkstationFiles SET BinaryImage = CONVERT(varbinary(max), BinaryImage) + @piece
  WHERE OSFileName = @RowKeyTarget
COMMIT TRANSACTION
GO
