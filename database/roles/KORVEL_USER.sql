-- The role of all users of the system: it may work with every object. What workstations install, settings, users and
-- rights are written by administrators alone: the scripts of these tables deny it.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_USER') CREATE ROLE KORVEL_USER
GO
GRANT SELECT, INSERT, UPDATE, DELETE, EXECUTE, REFERENCES ON SCHEMA::dbo TO KORVEL_USER
GO
DENY INSERT, UPDATE, DELETE ON dbo.CFG_AppliedScript TO KORVEL_USER
GO
