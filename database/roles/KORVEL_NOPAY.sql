-- Who may neither see nor change what people are paid: SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOPAY') CREATE ROLE KORVEL_NOPAY
GO
-- They may still begin the payroll settings of new employees. Their names for these tables lead to views of the schema
-- "hiring", which know nobody else: dbo.MaySeePay.
IF NOT EXISTS (SELECT * FROM sys.schemas WHERE name = 'hiring') EXEC ('CREATE SCHEMA hiring')
GO
GRANT SELECT, INSERT, UPDATE, DELETE ON SCHEMA::hiring TO KORVEL_NOPAY
GO
