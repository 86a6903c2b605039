IF OBJECT_ID('dbo.PR_TAX_GROUP_COMBINED', 'V') IS NOT NULL DROP VIEW dbo.PR_TAX_GROUP_COMBINED
GO
-- Companies, and those combined for health coverage.
CREATE VIEW dbo.PR_TAX_GROUP_COMBINED AS
SELECT PRTaxGroupKey AS Code, CompanyName1 AS Description
FROM dbo.OfferedCompanies
UNION ALL
SELECT '(CMB)', 'Combined Tax Group'
GO
