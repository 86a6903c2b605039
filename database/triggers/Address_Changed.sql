IF OBJECT_ID('dbo.Address_Changed', 'TR') IS NOT NULL DROP TRIGGER dbo.Address_Changed
GO
-- Vendors' checks go there: it is changed by who may change it on its screen, which only those see who see the books.
-- That of a vendor who is gone, or was never saved, goes as well.
CREATE TRIGGER dbo.Address_Changed ON dbo.Address FOR INSERT, UPDATE, DELETE AS
SET NOCOUNT ON
IF (EXISTS (SELECT * FROM inserted)
    OR EXISTS (SELECT * FROM deleted D JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID))
  AND (dbo.AccessTo('AP04') > 1 OR IS_MEMBER('KORVEL_NOBOOKS') = 1)
BEGIN
  RAISERROR ('You don''t have permission to change payment addresses of vendors.', 16, 1)
  ROLLBACK TRANSACTION
END
GO
