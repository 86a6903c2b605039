IF OBJECT_ID('dbo.VendorAffiliated_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.VendorAffiliated_Changed
GO
-- Keeps when and by whom a row of VendorAffiliated was changed; city, state and county follow the place.
CREATE TRIGGER dbo.VendorAffiliated_Changed ON dbo.VendorAffiliated FOR INSERT, UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
IF UPDATE(GeoLocationKey)
  UPDATE T SET city = L.City, statecode = L.StateCode, Country = L.Country
  FROM dbo.VendorAffiliated T
  JOIN inserted I ON I.Vendor_ID = T.Vendor_ID
  JOIN dbo.CodeGeoLocation L ON L.GeoLocationKey = T.GeoLocationKey
  WHERE T.GeoLocationKey > 0
IF EXISTS (SELECT * FROM deleted) AND NOT UPDATE(ModifyDatetime)
  UPDATE T SET ModifyDatetime = GETDATE(), ModifyUser = dbo.CurrentUserKey()
  FROM dbo.VendorAffiliated T
  JOIN inserted I ON I.Vendor_ID = T.Vendor_ID
GO
