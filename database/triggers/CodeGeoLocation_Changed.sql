IF OBJECT_ID('dbo.CodeGeoLocation_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.CodeGeoLocation_Changed
GO
-- A corrected place reaches all addresses there: their own triggers copy it again. Nobody's record counts as changed
-- by that.
CREATE TRIGGER dbo.CodeGeoLocation_Changed ON dbo.CodeGeoLocation FOR UPDATE AS
SET NOCOUNT ON
IF NOT EXISTS (SELECT * FROM inserted) RETURN
UPDATE T SET PostalCode = I.PostalCode, GeoLocationKey = T.GeoLocationKey, ModifyDatetime = T.ModifyDatetime
FROM dbo.EmployeeMaster T
JOIN inserted I ON I.GeoLocationKey = T.GeoLocationKey
UPDATE T
SET ResidencePostalCode = I.PostalCode, ResidenceGeoLocationKey = T.ResidenceGeoLocationKey,
  ModifyDatetime = T.ModifyDatetime
FROM dbo.EmployeeMaster T
JOIN inserted I ON I.GeoLocationKey = T.ResidenceGeoLocationKey
UPDATE T SET PostalCode = I.PostalCode, GeoLocationKey = T.GeoLocationKey, ModifyDatetime = T.ModifyDatetime
FROM dbo.ContactMaster T
JOIN inserted I ON I.GeoLocationKey = T.GeoLocationKey
UPDATE T SET PostalCode = I.PostalCode, GeoLocationKey = T.GeoLocationKey, ModifyDatetime = T.ModifyDatetime
FROM dbo.DivisionMaster T
JOIN inserted I ON I.GeoLocationKey = T.GeoLocationKey
UPDATE T SET PostalCode = I.PostalCode, GeoLocationKey = T.GeoLocationKey, ModifyDatetime = T.ModifyDatetime
FROM dbo.CustomerBillingProfile T
JOIN inserted I ON I.GeoLocationKey = T.GeoLocationKey
UPDATE T SET postalcode = I.PostalCode, GeoLocationKey = T.GeoLocationKey, ModifyDatetime = T.ModifyDatetime
FROM dbo.VendorAffiliated T
JOIN inserted I ON I.GeoLocationKey = T.GeoLocationKey
UPDATE T SET City = I.City, StateCode = I.StateCode, PostalCode = I.PostalCode
FROM dbo.CFG_BranchProfile T
JOIN inserted I ON I.GeoLocationKey = T.GeoLocationKey
GO
