IF OBJECT_ID('dbo.PR_TAX_GROUP_ALL_COMBINED', 'V') IS NOT NULL DROP VIEW dbo.PR_TAX_GROUP_ALL_COMBINED
GO
-- Companies, all of them together, and those combined for health coverage.
CREATE VIEW dbo.PR_TAX_GROUP_ALL_COMBINED AS
SELECT PRTaxGroupKey AS Code, CompanyName1 AS Description
FROM dbo.OfferedCompanies
UNION ALL
SELECT '(ALL)', 'All Tax Groups'
UNION ALL
SELECT '(CMB)', 'Combined Tax Group'
GO
