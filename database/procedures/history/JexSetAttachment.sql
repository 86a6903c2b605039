IF OBJECT_ID('dbo.JexSetAttachment', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSetAttachment
GO
-- Stores a file with a history entry, in place of an earlier one.
CREATE PROCEDURE dbo.JexSetAttachment @History_ID char(8), @IsAttachResume int = 0, @AttachType nvarchar(256) = NULL,
  @AttachBinary image = NULL AS
SET NOCOUNT ON
UPDATE dbo.History
SET AttachBinary = @AttachBinary, AttachType = @AttachType, AttachExtension = dbo.FileExtension(@AttachType),
  IsAttachResume = @IsAttachResume
WHERE History_ID = @History_ID
GO
