-- Who lacks "Edit Internet Passwords": the tables' scripts deny reading them, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOPIN') CREATE ROLE KORVEL_NOPIN
GO
