IF OBJECT_ID('dbo.GRID_CM_GETINVOICELINEITEMS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_CM_GETINVOICELINEITEMS
GO
-- Lines of an invoice. An empty status: the line may still be voided or adjusted.
CREATE PROCEDURE dbo.GRID_CM_GETINVOICELINEITEMS @sort nvarchar(100) = '2', @document char(15) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.DocumentKey AS [Doc Number], D.SequenceKey AS Line, D.EmployeeName AS Employee,
  CASE
    WHEN R.VoidDate IS NOT NULL OR D.VoidDate IS NOT NULL THEN 'Void'
    WHEN R.WriteOffAmount <> 0 AND R.IsWriteOffRecovered = 0 AND R.WriteOffAmount <> T.Amount THEN 'Written off'
    ELSE ''
  END AS Status,
  D.Description, D.WeekEnding AS [Week Ending], D.Units, CONVERT(decimal(12,4), D.UnitRate) AS Rate,
  D.ARAmount AS Amount, D.DiscountAmount AS Discount, D.TaxAmount AS Tax
INTO #rows
FROM dbo.AR_INVOICE_DETAIL D
LEFT JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = D.DocumentKey
OUTER APPLY dbo.TermsTaken(@document) T
WHERE D.DocumentKey = @document
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
