IF OBJECT_ID('dbo.INVOICE_EMAILABLE_SELECT', 'P') IS NOT NULL DROP PROCEDURE dbo.INVOICE_EMAILABLE_SELECT
GO
-- The e-mails of a print run's invoices (keys with commas between them): to whom, and the text of the billing profile's
-- template, or of the first one for invoices. There {Invoice}, {Date}, {DueDate}, {Amount}, {Customer} and {Contact}
-- stand for what the invoice says. Who has it already is told at once that it has changed.
CREATE PROCEDURE dbo.INVOICE_EMAILABLE_SELECT @dockeyset nvarchar(max), @reprintkey int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT P.ProfileDescription, P.ContactName, P.Address1, P.Address2, P.City, P.StateCode, P.PostalCode, P.PostalCodePlus,
  P.Phone, ISNULL(P.InternetSMTPEmail, '') AS InternetSMTPEmail, P.InvoiceHandlingCode, P.invoice_delivery_method,
  P.BillingProfileKey, T.TemplateKey, T.DescriptionShort, T.HistoryEvent,
  CASE WHEN I.RevisedDate IS NULL THEN '' ELSE 'Revised: ' END + M.Subject AS HistorySubject,
  M.Body AS TemplateText, C.Customer_Name, RTRIM(I.DocumentKey) AS DocumentKey, I.BPTemplateCode, I.DocumentDate,
  I.DueDate, I.BPContactName, I.Amount, R1.InternetSMTPEmail AS InternetSMTPEmailCC1,
  R2.InternetSMTPEmail AS InternetSMTPEmailCC2, R3.InternetSMTPEmail AS InternetSMTPEmailCC3,
  R4.InternetSMTPEmail AS InternetSMTPEmailCC4, R5.InternetSMTPEmail AS InternetSMTPEmailCC5,
  R6.InternetSMTPEmail AS InternetSMTPEmailCC6, R7.InternetSMTPEmail AS InternetSMTPEmailCC7,
  R8.InternetSMTPEmail AS InternetSMTPEmailCC8, R9.InternetSMTPEmail AS InternetSMTPEmailCC9
FROM dbo.AR_INVOICE I
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = I.BillingProfileKey
JOIN dbo.CustomerMaster C ON C.Customer_ID = P.CustomerKey
LEFT JOIN dbo.HistoryTemplate T
  ON T.TemplateKey = ISNULL(P.email_template_key,
    (SELECT MIN(TemplateKey) FROM dbo.HistoryTemplate WHERE template_type = 'INV'))
CROSS APPLY (SELECT dbo.InvoiceText(T.HistorySubject, I.DocumentKey, I.DocumentDate, I.DueDate, I.Amount,
      C.Customer_Name, I.BPContactName) AS Subject,
    dbo.InvoiceText(T.TemplateText, I.DocumentKey, I.DocumentDate, I.DueDate, I.Amount, C.Customer_Name,
      I.BPContactName) AS Body) M
LEFT JOIN dbo.CustomerBillingProfileRecipient R1 ON R1.BillingProfileKey = P.BillingProfileKey AND R1.SequenceKey = 1
LEFT JOIN dbo.CustomerBillingProfileRecipient R2 ON R2.BillingProfileKey = P.BillingProfileKey AND R2.SequenceKey = 2
LEFT JOIN dbo.CustomerBillingProfileRecipient R3 ON R3.BillingProfileKey = P.BillingProfileKey AND R3.SequenceKey = 3
LEFT JOIN dbo.CustomerBillingProfileRecipient R4 ON R4.BillingProfileKey = P.BillingProfileKey AND R4.SequenceKey = 4
LEFT JOIN dbo.CustomerBillingProfileRecipient R5 ON R5.BillingProfileKey = P.BillingProfileKey AND R5.SequenceKey = 5
LEFT JOIN dbo.CustomerBillingProfileRecipient R6 ON R6.BillingProfileKey = P.BillingProfileKey AND R6.SequenceKey = 6
LEFT JOIN dbo.CustomerBillingProfileRecipient R7 ON R7.BillingProfileKey = P.BillingProfileKey AND R7.SequenceKey = 7
LEFT JOIN dbo.CustomerBillingProfileRecipient R8 ON R8.BillingProfileKey = P.BillingProfileKey AND R8.SequenceKey = 8
LEFT JOIN dbo.CustomerBillingProfileRecipient R9 ON R9.BillingProfileKey = P.BillingProfileKey AND R9.SequenceKey = 9
WHERE I.IsPrintNeeded = @reprintkey AND CHARINDEX(',' + RTRIM(I.DocumentKey) + ',', ',' + @dockeyset + ',') > 0
ORDER BY I.DocumentKey
GO
