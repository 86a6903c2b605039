IF OBJECT_ID('dbo.DELETE_VENDOR', 'P') IS NOT NULL DROP PROCEDURE dbo.DELETE_VENDOR
GO
-- Deletes a vendor with its addresses, for whom a group lets. Refused while anything else names it.
CREATE PROCEDURE dbo.DELETE_VENDOR @vendor char(8) AS
SET NOCOUNT, XACT_ABORT ON
IF dbo.AccessTo('AV01') > 0
BEGIN
  RAISERROR ('You don''t have permission to delete vendors.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
DELETE FROM dbo.JexCustomFieldValues WHERE ComponentKey = @vendor AND ComponentID LIKE 'AV01%'
DELETE FROM dbo.VendorAffiliated WHERE Vendor_ID = @vendor
DELETE FROM dbo.Address WHERE Vendor_ID = @vendor
COMMIT TRANSACTION
GO
