-- Who may change nothing on any screen of payables: SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOPAYABLES') CREATE ROLE KORVEL_NOPAYABLES
GO
