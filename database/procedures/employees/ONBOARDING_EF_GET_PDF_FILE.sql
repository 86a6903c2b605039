IF OBJECT_ID('dbo.ONBOARDING_EF_GET_PDF_FILE', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_EF_GET_PDF_FILE
GO
-- One document of the onboarding service. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.ONBOARDING_EF_GET_PDF_FILE @PDFFileName nvarchar(255), @PDFFile image = NULL AS
SET NOCOUNT ON
SELECT @PDFFileName AS PDFFileName,
  (SELECT value FROM dbo.ONBOARDING_INBOUND_OBJECTS WHERE inbound_filename = @PDFFileName) AS PDFFile
GO
