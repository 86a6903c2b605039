IF OBJECT_ID('dbo.ATTACHMENT_INSERT', 'P') IS NOT NULL DROP PROCEDURE dbo.ATTACHMENT_INSERT
GO
-- Stores an attachment: a new one for the key -1, else in place of that one. For TStoredProcedure: one row with the
-- parameters.
CREATE PROCEDURE dbo.ATTACHMENT_INSERT @Attachment_ID int, @Type nvarchar(3), @Context_ID nvarchar(50),
  @Title nvarchar(100) = NULL, @FileName nvarchar(256) = NULL,
  @Blob image = NULL AS
SET NOCOUNT ON
UPDATE dbo.ATTACHMENTS SET Type = @Type, Context_ID = @Context_ID, Title = @Title, FileName = @FileName, Blob = @Blob
WHERE Attachment_ID = @Attachment_ID
IF @@ROWCOUNT = 0
BEGIN
  INSERT INTO dbo.ATTACHMENTS (Type, Context_ID, Title, FileName, Blob)
  VALUES (@Type, @Context_ID, @Title, @FileName, @Blob)
  SET @Attachment_ID = SCOPE_IDENTITY()
END
SELECT @Attachment_ID AS Attachment_ID, @Type AS Type, @Context_ID AS Context_ID, @Title AS Title,
  @FileName AS FileName, NULL AS Blob
GO
