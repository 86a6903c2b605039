IF OBJECT_ID('dbo.PR_TAX_GROUP_ALL', 'V') IS NOT NULL DROP VIEW dbo.PR_TAX_GROUP_ALL
GO
-- Companies, and all of them together.
CREATE VIEW dbo.PR_TAX_GROUP_ALL AS
SELECT PRTaxGroupKey AS Code, CompanyName1 AS Description
FROM dbo.OfferedCompanies
UNION ALL
SELECT '(ALL)', 'All Tax Groups'
GO
