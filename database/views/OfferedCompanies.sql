IF OBJECT_ID('dbo.OfferedCompanies', 'V') IS NOT NULL DROP VIEW dbo.OfferedCompanies
GO
-- Companies to choose from. A hidden one stays until the end of the year after its last paycheck: its customers still
-- pay, and last forms and corrections are made when nobody works for it any more.
CREATE VIEW dbo.OfferedCompanies AS
SELECT PRTaxGroupKey, CompanyName1
FROM dbo.PR_TAX_GROUP
WHERE IsVisible = 1
  OR PRTaxGroupKey IN (SELECT H.PRTaxGroupKey FROM dbo.PRHist H
    WHERE H.CheckDate >= DATEFROMPARTS(YEAR(dbo.AgencyDay()) - 1, 1, 1))
GO
