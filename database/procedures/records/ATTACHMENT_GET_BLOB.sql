IF OBJECT_ID('dbo.ATTACHMENT_GET_BLOB', 'P') IS NOT NULL DROP PROCEDURE dbo.ATTACHMENT_GET_BLOB
GO
-- An attachment by its number. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.ATTACHMENT_GET_BLOB @Attachment_ID int, @blob image = NULL AS
SET NOCOUNT ON
SELECT @Attachment_ID AS Attachment_ID,
  (SELECT CONVERT(varbinary(max), Blob) FROM dbo.ATTACHMENTS WHERE Attachment_ID = @Attachment_ID) AS blob
GO
