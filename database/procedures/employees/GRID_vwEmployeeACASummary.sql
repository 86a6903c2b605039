IF OBJECT_ID('dbo.GRID_vwEmployeeACASummary', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_vwEmployeeACASummary
GO
-- Health coverage of an employee, a row a company: the current period beside the trend of the next one.
CREATE PROCEDURE dbo.GRID_vwEmployeeACASummary @sort nvarchar(100) = '1', @employee char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(G.CompanyName1, H.tax_group) AS Company,
  ISNULL((SELECT Description FROM dbo.HEALTHCARE_ACA_CLASSIFICATIONS WHERE Code = C.ACA_Classification),
    C.ACA_Classification) AS [(C) Class],
  ISNULL((SELECT Description FROM dbo.HEALTHCARE_ELIGIBILITY_STATUSES WHERE Code = C.eligibility_status),
    C.eligibility_status) AS [(C) Eligibility],
  C.eligibility_hours AS [(C) Hours],
  ISNULL((SELECT Description FROM dbo.HEALTHCARE_COVERAGE_STATUSES WHERE Code = C.coverage_status),
    C.coverage_status) AS [(C) Coverage],
  C.Stability_Period_Begin AS [(C) Stability Begin], C.stability_period_end AS [(C) Stability End],
  ISNULL((SELECT Description FROM dbo.HEALTHCARE_ACA_CLASSIFICATIONS WHERE Code = T.ACA_Classification),
    T.ACA_Classification) AS [(T) Class],
  ISNULL((SELECT Description FROM dbo.HEALTHCARE_ELIGIBILITY_STATUSES WHERE Code = T.eligibility_status),
    T.eligibility_status) AS [(T) Eligibility],
  T.eligibility_hours AS [(T) Hours],
  ISNULL((SELECT Description FROM dbo.HEALTHCARE_COVERAGE_STATUSES WHERE Code = T.coverage_status),
    T.coverage_status) AS [(T) Coverage],
  ISNULL(C.Last_ACA_Eval, T.Last_ACA_Eval) AS Evaluated, CONVERT(int, H.IsCombinedTaxGroups) AS [Is Combined],
  H.tax_group AS [Tax Group Code]
INTO #rows
FROM (SELECT DISTINCT tax_group, IsCombinedTaxGroups
  FROM dbo.HEALTHCARE_EMPLOYEE_SUMMARIES
  WHERE employee_id = @employee) H
LEFT JOIN dbo.HEALTHCARE_EMPLOYEE_SUMMARIES C
  ON C.employee_id = @employee
    AND C.tax_group = H.tax_group
    AND C.IsCombinedTaxGroups = H.IsCombinedTaxGroups
    AND C.ACA_Report_Period = 'C'
LEFT JOIN dbo.HEALTHCARE_EMPLOYEE_SUMMARIES T
  ON T.employee_id = @employee
    AND T.tax_group = H.tax_group
    AND T.IsCombinedTaxGroups = H.IsCombinedTaxGroups
    AND T.ACA_Report_Period = 'T'
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = H.tax_group
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
