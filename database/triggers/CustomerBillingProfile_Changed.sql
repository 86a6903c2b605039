IF OBJECT_ID('dbo.CustomerBillingProfile_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.CustomerBillingProfile_Changed
GO
-- Keeps when and by whom a row of CustomerBillingProfile was changed; city, state and county follow the place.
-- Invoices that wait to go out get a corrected address.
CREATE TRIGGER dbo.CustomerBillingProfile_Changed ON dbo.CustomerBillingProfile FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF UPDATE(GeoLocationKey)
  UPDATE T SET City = L.City, StateCode = L.StateCode, County = L.County, Country = L.Country
  FROM dbo.CustomerBillingProfile T
  JOIN inserted I ON I.BillingProfileKey = T.BillingProfileKey
  JOIN dbo.CodeGeoLocation L ON L.GeoLocationKey = T.GeoLocationKey
  WHERE T.GeoLocationKey > 0
IF UPDATE(ContactName) OR UPDATE(Address1) OR UPDATE(Address2) OR UPDATE(City) OR UPDATE(StateCode)
  OR UPDATE(PostalCode) OR UPDATE(GeoLocationKey) OR UPDATE(InvoiceFormat)
  UPDATE N
  SET BPContactName = P.ContactName, BPAddress1 = P.Address1, BPAddress2 = P.Address2, BPCity = P.City,
    BPStateCode = P.StateCode, BPPostalCode = P.PostalCode, BPTemplateCode = P.InvoiceFormat
  FROM dbo.INVOICE_UNSENT N
  JOIN inserted I ON I.BillingProfileKey = N.BillingProfileKey
  JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = I.BillingProfileKey
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.CustomerBillingProfile T
  JOIN inserted I ON I.BillingProfileKey = T.BillingProfileKey
GO
