-- Places by postal code: triggers then fill in city, state and county.
UPDATE T SET GeoLocationKey = L.GeoLocationKey
FROM dbo.CFG_BranchProfile T JOIN (SELECT PostalCode, MIN(GeoLocationKey) AS GeoLocationKey FROM dbo.CodeGeoLocation GROUP BY PostalCode) L ON L.PostalCode = T.PostalCode
GO
UPDATE T SET GeoLocationKey = L.GeoLocationKey
FROM dbo.BankMaster T JOIN (SELECT PostalCode, MIN(GeoLocationKey) AS GeoLocationKey FROM dbo.CodeGeoLocation GROUP BY PostalCode) L ON L.PostalCode = T.PostalCode
GO
UPDATE T SET GeoLocationKey = L.GeoLocationKey, ModifyDatetime = T.CreateDatetime
FROM dbo.VendorAffiliated T JOIN (SELECT PostalCode, MIN(GeoLocationKey) AS GeoLocationKey FROM dbo.CodeGeoLocation GROUP BY PostalCode) L ON L.PostalCode = T.PostalCode
GO
INSERT INTO dbo.Address (Vendor_ID, Description, Address1, Address2, PostalCodePlus, GeoLocationKey) SELECT Vendor_ID, 'Payment', Address1, Address2, PostalCodePlus, GeoLocationKey FROM dbo.VendorAffiliated
UPDATE V SET address_id = A.address_id, ModifyDatetime = V.CreateDatetime FROM dbo.VendorAffiliated V JOIN dbo.Address A ON A.Vendor_ID = V.Vendor_ID
GO
UPDATE T SET GeoLocationKey = L.GeoLocationKey, ModifyDatetime = T.CreateDatetime
FROM dbo.CustomerBillingProfile T JOIN (SELECT PostalCode, MIN(GeoLocationKey) AS GeoLocationKey FROM dbo.CodeGeoLocation GROUP BY PostalCode) L ON L.PostalCode = T.PostalCode
GO
UPDATE T SET GeoLocationKey = L.GeoLocationKey, ModifyDatetime = T.CreateDatetime
FROM dbo.DivisionMaster T JOIN (SELECT PostalCode, MIN(GeoLocationKey) AS GeoLocationKey FROM dbo.CodeGeoLocation GROUP BY PostalCode) L ON L.PostalCode = T.PostalCode
GO
UPDATE T SET GeoLocationKey = L.GeoLocationKey, ModifyDatetime = T.CreateDatetime
FROM dbo.ContactMaster T JOIN (SELECT PostalCode, MIN(GeoLocationKey) AS GeoLocationKey FROM dbo.CodeGeoLocation GROUP BY PostalCode) L ON L.PostalCode = T.PostalCode
GO
-- Employees live where their mail goes.
UPDATE T SET GeoLocationKey = L.GeoLocationKey, ResidenceGeoLocationKey = L.GeoLocationKey, ResidenceAddress1 = T.Address1, ResidenceAddress2 = T.Address2, ResidencePostalCode = T.PostalCode, ResidencePostalCodePlus = T.PostalCodePlus, ModifyDatetime = T.CreateDatetime
FROM dbo.EmployeeMaster T JOIN (SELECT PostalCode, MIN(GeoLocationKey) AS GeoLocationKey FROM dbo.CodeGeoLocation GROUP BY PostalCode) L ON L.PostalCode = T.PostalCode
GO
