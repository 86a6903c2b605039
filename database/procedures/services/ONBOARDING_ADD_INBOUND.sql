IF OBJECT_ID('dbo.ONBOARDING_ADD_INBOUND', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_ADD_INBOUND
GO
-- A file of the onboarding service that came by hand; documents and data have tables of their own. One that has been
-- corrected is taken again. The same answers once more would undo what has changed since, so would older ones that are
-- processed last: @FileDate is when the file was written. A document that can be read stays until the new one could be
-- read, too. For TStoredProcedure.
CREATE PROCEDURE dbo.ONBOARDING_ADD_INBOUND
  @FileName nvarchar(255), @FileBody image = NULL, @FileDate datetime = NULL AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
IF @FileName LIKE '%.pdf%'
BEGIN
  IF EXISTS (SELECT * FROM dbo.ONBOARDING_INBOUND_OBJECTS WHERE inbound_filename = @FileName AND is_processed = 1)
    SET @FileName = 'Again ' + @FileName
  DELETE dbo.ONBOARDING_INBOUND_OBJECTS WHERE inbound_filename = @FileName
  INSERT INTO dbo.ONBOARDING_INBOUND_OBJECTS (inbound_filename, value)
  VALUES (@FileName, ISNULL(CONVERT(varbinary(max), @FileBody), 0x00))
END
ELSE IF NOT EXISTS (SELECT * FROM dbo.ONBOARDING_INBOUND_EF
  WHERE inbound_filename = @FileName AND is_processed = 1
    AND CONVERT(varbinary(max), FileBody) = CONVERT(varbinary(max), @FileBody))
BEGIN
  DELETE dbo.ONBOARDING_INBOUND_EF WHERE inbound_filename = @FileName
  INSERT INTO dbo.ONBOARDING_INBOUND_EF (inbound_filename, FileBody, create_timestamp)
  VALUES (@FileName, @FileBody, ISNULL(@FileDate, GETDATE()))
END
COMMIT TRANSACTION
GO
