IF OBJECT_ID('dbo.GRID_LOOKUP_BILLPROFILE_PO_INVOICEID', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_LOOKUP_BILLPROFILE_PO_INVOICEID
GO
-- Invoices of a billing profile that a purchase order has paid for.
CREATE PROCEDURE dbo.GRID_LOOKUP_BILLPROFILE_PO_INVOICEID @sort nvarchar(100) = '2 DESC', @profile char(8) = NULL,
  @order nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT I.DocumentKey AS [Invoice Number], I.DocumentDate AS Date, SUM(L.ARAmount) AS Amount,
  MAX(D.AmountBalance) AS Outstanding
INTO #rows
FROM dbo.AR_INVOICE I
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = I.DocumentKey
JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = I.DocumentKey
WHERE I.BillingProfileKey = @profile AND ISNULL(L.PurchaseOrder, I.PurchaseOrder) = @order AND D.VoidDate IS NULL
  AND L.VoidDate IS NULL
GROUP BY I.DocumentKey, I.DocumentDate
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
