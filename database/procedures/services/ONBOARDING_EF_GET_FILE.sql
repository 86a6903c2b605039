IF OBJECT_ID('dbo.ONBOARDING_EF_GET_FILE', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_EF_GET_FILE
GO
-- A data file as the onboarding service has sent it. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.ONBOARDING_EF_GET_FILE @FileName nvarchar(255), @FileBody image = NULL AS
SET NOCOUNT ON
SELECT @FileName AS FileName,
  (SELECT CONVERT(varbinary(max), FileBody) FROM dbo.ONBOARDING_INBOUND_EF
    WHERE inbound_filename = @FileName) AS FileBody
GO
