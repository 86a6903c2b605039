-- Who lacks "Edit and Delete History" keeps it as it is: its script denies the rest, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_KEEPER') CREATE ROLE KORVEL_KEEPER
GO
