IF OBJECT_ID('dbo.INVOICE_UNSENT', 'V') IS NOT NULL DROP VIEW dbo.INVOICE_UNSENT
GO
-- Invoices that wait to go out: previews, approved ones, and those that are sent again.
CREATE VIEW dbo.INVOICE_UNSENT AS
SELECT I.DocumentKey, I.CustomerKey, I.BillingProfileKey, I.BPName, I.BPContactName, I.BPAddress1, I.BPAddress2,
  I.BPCity, I.BPStateCode, I.BPPostalCode, I.BPTemplateCode
FROM dbo.AR_INVOICE I
WHERE I.IsPrintNeeded <> 0 OR I.DocumentKey NOT IN (SELECT DocumentKey FROM dbo.AR_DOCUMENT)
GO
