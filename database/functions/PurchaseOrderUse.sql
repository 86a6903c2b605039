IF OBJECT_ID('dbo.PurchaseOrderUse') IS NOT NULL DROP FUNCTION dbo.PurchaseOrderUse
GO
-- What a customer's invoices have used of each purchase order: their lines, less what credit memos took off the invoice.
-- Hours that were taken back stand on a purchase order themselves, and a finance charge that was credited on none.
CREATE FUNCTION dbo.PurchaseOrderUse (@customer char(8)) RETURNS TABLE AS RETURN (
SELECT U.DocumentKey, U.BillingProfileKey, U.DocumentDate, U.PurchaseOrder,
  U.Amount - ISNULL(ROUND(U.Amount * C.Amount / NULLIF(U.Total, 0), 2), 0) AS Amount
FROM (SELECT I.DocumentKey, I.BillingProfileKey, I.DocumentDate, ISNULL(L.PurchaseOrder, I.PurchaseOrder) AS PurchaseOrder,
    SUM(L.ARAmount) AS Amount, MAX(I.Amount) AS Total
  FROM dbo.AR_INVOICE I
  JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = I.DocumentKey AND D.VoidDate IS NULL
  JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = I.DocumentKey AND L.VoidDate IS NULL
  WHERE I.CustomerKey = @customer
  GROUP BY I.DocumentKey, I.BillingProfileKey, I.DocumentDate, ISNULL(L.PurchaseOrder, I.PurchaseOrder)) U
OUTER APPLY (SELECT SUM(X.Amount) AS Amount
  FROM dbo.AR_APPLY_DETAIL X
  JOIN dbo.AR_APPLY A ON A.DetailKey = X.apply_id AND A.document_id LIKE 'CRM%'
  WHERE X.applied_document_id = U.DocumentKey
    AND NOT EXISTS (SELECT * FROM dbo.AR_INVOICE_DETAIL M
      WHERE M.DocumentKey = A.document_id AND (M.TimecardDetailKey > 0 OR M.FinanceAmount <> 0))) C
WHERE U.PurchaseOrder > ''
)
GO
