-- Who lacks "Edit Employee Payroll Settings" and may change nothing on any screen of payroll writes no periods,
-- paychecks and taxes: SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOPAYRUN') CREATE ROLE KORVEL_NOPAYRUN
GO
