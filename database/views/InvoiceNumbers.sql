IF OBJECT_ID('dbo.InvoiceNumbers', 'V') IS NOT NULL DROP VIEW dbo.InvoiceNumbers
GO
-- Invoices that are good: a timecard may name one, whoever enters it.
CREATE VIEW dbo.InvoiceNumbers AS
SELECT DocumentKey FROM dbo.AR_DOCUMENT WHERE VoidDate IS NULL AND DocumentKey LIKE 'IVC%'
GO
