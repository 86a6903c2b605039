IF OBJECT_ID('dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_Aggregated_ALE', 'P') IS NOT NULL
  DROP PROCEDURE dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_Aggregated_ALE
GO
-- The other companies of the employer: name, federal number. H: the employer files alone.
CREATE PROCEDURE dbo.HEALTHCARE_ACA_DATA_EXPORT_1095C_Aggregated_ALE @year int, @group nvarchar(15),
  @employees char(1) AS
SET NOCOUNT, ARITHABORT, CONCAT_NULL_YIELDS_NULL ON
SELECT CompanyName1, FederalEIN
FROM dbo.PR_TAX_GROUP
WHERE @employees <> 'H' AND PRTaxGroupKey <> @group
  AND PRTaxGroupKey IN (SELECT PRTaxGroupKey FROM dbo.PRHist WHERE YEAR(CheckDate) = @year AND VOIDDATETIME IS NULL)
ORDER BY CompanyName1
GO
