IF OBJECT_ID('dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_CoveredIndividuals', 'P') IS NOT NULL
  DROP PROCEDURE dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_CoveredIndividuals
GO
-- Dependants whom the coverage includes. The agency keeps none, so there is only the heading of the sheet.
CREATE PROCEDURE dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_CoveredIndividuals AS
SET NOCOUNT ON
SELECT '' AS Employee, '' AS SocialSecurityNumber, '' AS Last_Name, '' AS First_Name WHERE 1 = 0
GO
