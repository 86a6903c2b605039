IF OBJECT_ID('dbo.DELETE_VENDOR', 'P') IS NOT NULL DROP PROCEDURE dbo.DELETE_VENDOR
GO
-- Deletes a vendor with its addresses; refused while payables, deductions or assignments name it.
CREATE PROCEDURE dbo.DELETE_VENDOR @vendor char(8) AS
SET NOCOUNT, XACT_ABORT ON
IF EXISTS (SELECT * FROM dbo.AP_DOCUMENT WHERE Vendor_ID = @vendor)
  OR EXISTS (SELECT * FROM dbo.AP_PENDING_DOCUMENT WHERE Vendor_ID = @vendor)
   OR EXISTS (SELECT * FROM dbo.PR_DEDUCTION_EMPLOYEE WHERE APVENDORKEY = @vendor)
   OR EXISTS (SELECT * FROM dbo.OrderAssignment WHERE VendorKey = @vendor)
BEGIN
  RAISERROR ('This vendor is in use by payables, deductions or assignments and cannot be deleted.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
DELETE FROM dbo.Address WHERE Vendor_ID = @vendor
DELETE FROM dbo.VendorAffiliated WHERE Vendor_ID = @vendor
COMMIT TRANSACTION
GO
