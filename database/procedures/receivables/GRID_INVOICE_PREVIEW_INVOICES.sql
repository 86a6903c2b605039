IF OBJECT_ID('dbo.GRID_INVOICE_PREVIEW_INVOICES', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_INVOICE_PREVIEW_INVOICES
GO
-- The invoices of a build, to look over before they are approved.
CREATE PROCEDURE dbo.GRID_INVOICE_PREVIEW_INVOICES @sort nvarchar(100) = '2,1', @batch int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT I.DocumentKey AS [Invoice Number], I.BPName AS Customer, P.ProfileDescription AS [Billing Profile],
  I.PurchaseOrder AS [PO Number], L.Lines, L.Units, I.SalesAmount AS Sales, I.DiscountAmount AS Discount,
  I.TaxAmount AS Tax, I.Amount
INTO #rows FROM dbo.AR_INVOICE I JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = I.BillingProfileKey
JOIN (SELECT DocumentKey, COUNT(*) AS Lines, SUM(Units) AS Units FROM dbo.AR_INVOICE_DETAIL
  WHERE DocumentKey IN (SELECT DocumentKey FROM dbo.AR_INVOICE WHERE BATCHKEY = @batch)
  GROUP BY DocumentKey) L ON L.DocumentKey = I.DocumentKey
WHERE I.BATCHKEY = @batch
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
