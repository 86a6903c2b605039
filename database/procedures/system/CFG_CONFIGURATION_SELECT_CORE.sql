IF OBJECT_ID('dbo.CFG_CONFIGURATION_SELECT_CORE', 'P') IS NOT NULL DROP PROCEDURE dbo.CFG_CONFIGURATION_SELECT_CORE
GO
-- Kind C: the version of the payroll tax tables, a year and a round. Those that came with the program are round 00.
CREATE PROCEDURE dbo.CFG_CONFIGURATION_SELECT_CORE @Kind char(1) AS
SET NOCOUNT ON
SELECT ISNULL(NULLIF(PayrollTaxVersion, ''),
  (SELECT CONVERT(char(4), YEAR(MAX(DateFrom))) + '-00' FROM dbo.PR_TAX_FIGURE_USFEDERAL)) AS PayrollTaxVersion
FROM dbo.CFG_CONFIGURATION
WHERE @Kind = 'C'
GO
