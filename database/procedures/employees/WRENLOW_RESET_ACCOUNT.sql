IF OBJECT_ID('dbo.WRENLOW_RESET_ACCOUNT', 'P') IS NOT NULL DROP PROCEDURE dbo.WRENLOW_RESET_ACCOUNT
GO
-- Takes the web-portal account from an employee (E) or a contact (C), who may then register again.
CREATE PROCEDURE dbo.WRENLOW_RESET_ACCOUNT @kind char(1), @record char(8) AS
SET NOCOUNT ON
IF @kind = 'E' UPDATE dbo.EmployeeMaster SET WebAccount = NULL WHERE Employee_ID = @record
IF @kind = 'C' UPDATE dbo.ContactMaster SET WebAccount = NULL WHERE Contact_ID = @record
GO
