IF OBJECT_ID('dbo.ONBOARDING_EF_GET_PDF_FILE', 'P') IS NOT NULL DROP PROCEDURE dbo.ONBOARDING_EF_GET_PDF_FILE
GO
-- One document of the onboarding service. Everybody's program takes up new ones, which are enciphered; then it is for whom
-- a group lets see it. For TStoredProcedure: one row with the parameters.
CREATE PROCEDURE dbo.ONBOARDING_EF_GET_PDF_FILE @PDFFileName nvarchar(255), @PDFFile image = NULL AS
SET NOCOUNT ON
SELECT @PDFFileName AS PDFFileName,
  (SELECT value FROM dbo.ONBOARDING_INBOUND_OBJECTS WHERE inbound_filename = @PDFFileName
      AND (is_processed = 0 OR dbo.AccessTo('EM01-ONBOARDTAB-DOCUMENTTAB') = 0)) AS PDFFile
GO
