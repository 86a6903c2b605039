IF OBJECT_ID('dbo.ATTACHMENT_GET_BLOB_BY_FILENAME', 'P') IS NOT NULL DROP PROCEDURE dbo.ATTACHMENT_GET_BLOB_BY_FILENAME
GO
-- The newest attachment of a file name. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.ATTACHMENT_GET_BLOB_BY_FILENAME @FileName nvarchar(255), @blob image = NULL AS
SET NOCOUNT ON
SELECT @FileName AS FileName,
  (SELECT TOP 1 CONVERT(varbinary(max), Blob) FROM dbo.ATTACHMENTS WHERE FileName = @FileName
    ORDER BY Attachment_ID DESC) AS blob
GO
