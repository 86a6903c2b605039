IF OBJECT_ID('dbo.ONBOARDING_ADD_INBOUND', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_ADD_INBOUND
GO
-- A file of the onboarding service that came by hand; documents and data have tables of their own. One that has been
-- corrected is taken again. The same answers once more would undo what has changed since. For TStoredProcedure.
CREATE PROCEDURE dbo.ONBOARDING_ADD_INBOUND @FileName nvarchar(255), @FileBody image = NULL AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
IF @FileName LIKE '%.pdf%'
BEGIN
  DELETE dbo.ONBOARDING_INBOUND_OBJECTS WHERE inbound_filename = @FileName
  INSERT INTO dbo.ONBOARDING_INBOUND_OBJECTS (inbound_filename, value)
  VALUES (@FileName, ISNULL(CONVERT(varbinary(max), @FileBody), 0x00))
END
ELSE IF NOT EXISTS (SELECT * FROM dbo.ONBOARDING_INBOUND_EF
  WHERE inbound_filename = @FileName AND is_processed = 1
    AND CONVERT(varbinary(max), FileBody) = CONVERT(varbinary(max), @FileBody))
BEGIN
  DELETE dbo.ONBOARDING_INBOUND_EF WHERE inbound_filename = @FileName
  INSERT INTO dbo.ONBOARDING_INBOUND_EF (inbound_filename, FileBody) VALUES (@FileName, @FileBody)
END
COMMIT TRANSACTION
GO
