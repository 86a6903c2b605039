-- Who lacks "Edit Employee Payroll Settings" changes nobody's: SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOPAYEDIT') CREATE ROLE KORVEL_NOPAYEDIT
GO
