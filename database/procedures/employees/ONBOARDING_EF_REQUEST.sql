IF OBJECT_ID('dbo.ONBOARDING_EF_REQUEST', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_EF_REQUEST
GO
-- The file for the onboarding service EF, and how it is to be called. For TStoredProcedure: one row with the
-- parameters.
CREATE PROCEDURE dbo.ONBOARDING_EF_REQUEST @EmployeeKey char(8), @FileNameAndPath nvarchar(255) = NULL,
  @FileContent nvarchar(max) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT @EmployeeKey AS EmployeeKey,
  'EF/' + RTRIM(@EmployeeKey) + '_' + CONVERT(char(8), GETDATE(), 112) + '.txt' AS FileNameAndPath,
  dbo.OnboardingFile(@EmployeeKey) AS FileContent
GO
