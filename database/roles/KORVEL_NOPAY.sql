-- Who may neither see nor change what people are paid: SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOPAY') CREATE ROLE KORVEL_NOPAY
GO
