IF OBJECT_ID('dbo.GRID_INVOICE_PRINT_EX', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_INVOICE_PRINT_EX
GO
-- Approved invoices that wait to go out, by template, way of delivery and print run; those that the user may see.
CREATE PROCEDURE dbo.GRID_INVOICE_PRINT_EX @sort nvarchar(100) = '1,2', @all int = -1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT ISNULL(M.delivery_method, 'PRT') + ':' + ISNULL(M.delivery_method_description, 'Print') AS [Delivery Method],
  F.Description AS Template, COUNT(*) AS Invoices, SUM(I.Amount) AS Amount, MIN(I.DocumentKey) AS [First],
  MAX(I.DocumentKey) AS [Last], I.BPTemplateCode AS [Template Key], I.IsPrintNeeded AS [Reprint Key],
  F.CrystalRPT AS [Crystal Report Template]
INTO #rows
FROM dbo.AR_INVOICE I
JOIN dbo.INVOICE_SEEN S ON S.DocumentKey = I.DocumentKey
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = I.BillingProfileKey
LEFT JOIN dbo.AR_INVOICE_DELIVERY_METHODS M ON M.delivery_method = P.invoice_delivery_method
LEFT JOIN dbo.CodeRMInvoiceFormat F ON F.Code = I.BPTemplateCode
WHERE I.IsPrintNeeded <> 0
GROUP BY M.delivery_method, M.delivery_method_description, F.Description, I.BPTemplateCode, I.IsPrintNeeded,
  F.CrystalRPT
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
