IF OBJECT_ID('dbo.JexWKS_CLIENT_DBCONNECT', 'P') IS NOT NULL DROP PROCEDURE dbo.JexWKS_CLIENT_DBCONNECT
GO
-- Called by every workstation right after it has connected: what a former connection with the same process number has
-- locked, checked out or marked, and left behind, is free again. The named lock tells others that it is there; who is
-- just freeing a record of that former connection (LOCK_FREE_DEAD) has it for a moment. Where no index has the process
-- number it looks first: an UPDATE would wait for every colleague who is just saving payroll or invoices.
CREATE PROCEDURE dbo.JexWKS_CLIENT_DBCONNECT AS
SET NOCOUNT ON
DECLARE @holder nvarchar(40)
SET @holder = 'Connection ' + CONVERT(nvarchar(10), @@SPID)
EXECUTE sp_getapplock @holder, 'Exclusive', 'Session', 30000
DELETE FROM dbo.CFG_LOCK WHERE Host_ID = CONVERT(nvarchar(10), @@SPID)
IF EXISTS (SELECT * FROM dbo.AIM_Batch WHERE ApprovedForPayrollSPID = @@SPID)
  UPDATE dbo.AIM_Batch SET ApprovedForPayrollSPID = NULL WHERE ApprovedForPayrollSPID = @@SPID
IF EXISTS (SELECT * FROM dbo.AIM_Batch WHERE ApprovedForBillingSPID = @@SPID)
  UPDATE dbo.AIM_Batch SET ApprovedForBillingSPID = NULL WHERE ApprovedForBillingSPID = @@SPID
IF EXISTS (SELECT * FROM dbo.Batch WHERE CheckoutSPID = @@SPID)
  UPDATE dbo.Batch SET CheckoutSPID = NULL WHERE CheckoutSPID = @@SPID
UPDATE dbo.AR_PAYMENT SET checkout_spid = NULL WHERE checkout_spid = @@SPID
UPDATE dbo.WebTimecard SET checkout_spid = NULL WHERE checkout_spid = @@SPID
-- Checks that it was printing: somebody has to look into the printer.
UPDATE dbo.PR_WORK_BUILD_CHECK_PRINT SET process_id = 0 WHERE process_id = @@SPID
IF EXISTS (SELECT * FROM dbo.AP_PENDING_CHECK_NUMBERS WHERE checkout_spid = @@SPID)
  UPDATE dbo.AP_PENDING_CHECK_NUMBERS SET checkout_spid = 0 WHERE checkout_spid = @@SPID
GO
