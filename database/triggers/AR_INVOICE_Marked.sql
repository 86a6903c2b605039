IF OBJECT_ID('dbo.AR_INVOICE_Marked', 'TR') IS NOT NULL DROP TRIGGER dbo.AR_INVOICE_Marked
GO
-- Who gets an invoice once more gets it at the present name and address, as INVOICE_UNSENT goes on to keep them.
CREATE TRIGGER dbo.AR_INVOICE_Marked ON dbo.AR_INVOICE FOR UPDATE AS
SET NOCOUNT ON
IF UPDATE(IsPrintNeeded)
  UPDATE N
  SET BPName = C.Customer_Name, BPContactName = P.ContactName, BPAddress1 = P.Address1, BPAddress2 = P.Address2,
    BPCity = P.City, BPStateCode = P.StateCode, BPPostalCode = P.PostalCode, BPTemplateCode = P.InvoiceFormat
  FROM dbo.AR_INVOICE N
  JOIN inserted I ON I.DocumentKey = N.DocumentKey AND I.IsPrintNeeded <> 0
  JOIN deleted D ON D.DocumentKey = I.DocumentKey AND D.IsPrintNeeded = 0
  JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = N.BillingProfileKey
  JOIN dbo.CustomerMaster C ON C.Customer_ID = P.CustomerKey
GO
