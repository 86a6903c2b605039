IF OBJECT_ID('dbo.V_Invoice', 'V') IS NOT NULL DROP VIEW dbo.V_Invoice
GO
-- Invoices and the branches on them, for invoice templates and lists.
CREATE VIEW dbo.V_Invoice AS
SELECT DISTINCT I.DocumentKey, I.BPTemplateCode, I.IsPrintNeeded, P.invoice_delivery_method, D.BranchKey,
  I.BillingProfileKey, I.BATCHKEY
FROM dbo.AR_INVOICE I
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = I.BillingProfileKey
LEFT JOIN dbo.AR_INVOICE_DETAIL D ON D.DocumentKey = I.DocumentKey
GO
