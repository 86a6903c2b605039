IF OBJECT_ID('dbo.GRID_AR_CREDITDEBITMEMO', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AR_CREDITDEBITMEMO
GO
-- The lines of a pending memo in their order: C credit, D debit.
CREATE PROCEDURE dbo.GRID_AR_CREDITDEBITMEMO @sort nvarchar(100) = '12', @kind char(1) = 'D', @document char(15) = '' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT branch_id AS [Branch ID], ar_amount AS [AR Amount], sls_amount AS [Sales Amount], sls_bill_code AS [Bill Code],
  sls_earn_code AS [Earnings Code], dis_amount AS [Discount Amount], dis_type AS [Discount Type],
  tax_amount AS [Tax Amount], tax_taxable_amount AS [Taxable Sales Amount], tax_code AS [Tax Type],
  fin_amount AS [Finance Charge Amount], line_id + 0 AS [Line Key] INTO #rows
FROM dbo.AR_PENDING_CREDIT_MEMO_DETAIL
WHERE document_id = @document AND @kind = 'C'
UNION ALL SELECT branch_id AS [Branch ID], ar_amount AS [AR Amount], sls_amount AS [Sales Amount],
  sls_bill_code AS [Bill Code], sls_earn_code AS [Earnings Code], dis_amount AS [Discount Amount],
  dis_type AS [Discount Type], tax_amount AS [Tax Amount], tax_taxable_amount AS [Taxable Sales Amount],
  tax_code AS [Tax Type], fin_amount AS [Finance Charge Amount], line_id + 0 AS [Line Key]
FROM dbo.AR_PENDING_DEBIT_MEMO_DETAIL
WHERE document_id = @document AND @kind <> 'C'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
