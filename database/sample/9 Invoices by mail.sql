-- Who gets the invoices by e-mail gets them with the usual words.
UPDATE dbo.CustomerBillingProfile SET email_template_key = (SELECT MIN(TemplateKey) FROM dbo.HistoryTemplate WHERE template_type = 'INV') WHERE invoice_delivery_method = 'EML'
GO
