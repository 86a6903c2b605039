-- Who lacks "Edit Employee Payroll Settings" changes nobody's: SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOPAYEDIT') CREATE ROLE KORVEL_NOPAYEDIT
GO
-- They may still begin the payroll settings of new employees. Their names for these tables lead to views of the schema
-- "hiring", which know nobody else: dbo.MaySeePay.
IF NOT EXISTS (SELECT * FROM sys.schemas WHERE name = 'hiring') EXEC ('CREATE SCHEMA hiring')
GO
GRANT SELECT, INSERT, UPDATE, DELETE ON SCHEMA::hiring TO KORVEL_NOPAYEDIT
GO
