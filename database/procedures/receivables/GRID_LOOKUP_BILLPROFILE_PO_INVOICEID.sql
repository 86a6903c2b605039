IF OBJECT_ID('dbo.GRID_LOOKUP_BILLPROFILE_PO_INVOICEID', 'P') IS NOT NULL
  DROP PROCEDURE dbo.GRID_LOOKUP_BILLPROFILE_PO_INVOICEID
GO
-- Invoices of a billing profile that a purchase order has paid for.
CREATE PROCEDURE dbo.GRID_LOOKUP_BILLPROFILE_PO_INVOICEID @sort nvarchar(100) = '2 DESC', @profile char(8) = NULL,
  @order nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT I.DocumentKey AS [Invoice Number], I.DocumentDate AS Date, I.Amount, D.AmountBalance AS Outstanding
INTO #rows
FROM dbo.CustomerBillingProfile P
CROSS APPLY dbo.PurchaseOrderUse(P.CustomerKey) I
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = I.DocumentKey
WHERE P.BillingProfileKey = @profile AND I.BillingProfileKey = @profile AND I.PurchaseOrder = @order
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
