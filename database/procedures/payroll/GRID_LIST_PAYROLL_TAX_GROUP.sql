IF OBJECT_ID('dbo.GRID_LIST_PAYROLL_TAX_GROUP', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LIST_PAYROLL_TAX_GROUP
GO
-- Companies that employ people.
CREATE PROCEDURE dbo.GRID_LIST_PAYROLL_TAX_GROUP @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT PRTaxGroupKey AS [Tax Group ID], CompanyName1 AS Company, FederalEIN AS [Federal Number],
  CONVERT(int, IsVisible) AS Visible INTO #rows
FROM dbo.PR_TAX_GROUP
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
