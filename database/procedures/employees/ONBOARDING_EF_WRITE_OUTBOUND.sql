IF OBJECT_ID('dbo.ONBOARDING_EF_WRITE_OUTBOUND', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_EF_WRITE_OUTBOUND
GO
-- Hands a file over to the transfer to the onboarding service, in place of an earlier one of that name.
CREATE PROCEDURE dbo.ONBOARDING_EF_WRITE_OUTBOUND @FileNameAndPath nvarchar(255), @EncryptedFile nvarchar(max) = NULL AS
SET NOCOUNT ON
DELETE dbo.ONBOARDING_OUTBOUND WHERE outbound_filename = @FileNameAndPath
INSERT INTO dbo.ONBOARDING_OUTBOUND (outbound_filename, FileBody) VALUES (@FileNameAndPath, @EncryptedFile)
GO
