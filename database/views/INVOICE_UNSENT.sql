IF OBJECT_ID('dbo.INVOICE_UNSENT', 'V') IS NOT NULL DROP VIEW dbo.INVOICE_UNSENT
GO
-- Invoices that no customer has seen yet: previews, and approved ones that wait to go out for the first time.
CREATE VIEW dbo.INVOICE_UNSENT AS
SELECT I.DocumentKey, I.CustomerKey, I.BillingProfileKey, I.BPName, I.BPContactName, I.BPAddress1, I.BPAddress2,
  I.BPCity, I.BPStateCode, I.BPPostalCode
FROM dbo.AR_INVOICE I
WHERE I.PrintDate IS NULL
  AND (I.IsPrintNeeded <> 0 OR I.DocumentKey NOT IN (SELECT DocumentKey FROM dbo.AR_DOCUMENT))
GO
