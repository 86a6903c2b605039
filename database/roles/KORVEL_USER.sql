-- The role of all users of the system: it may work with every object.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_USER') CREATE ROLE KORVEL_USER
GO
GRANT SELECT, INSERT, UPDATE, DELETE, EXECUTE, REFERENCES ON SCHEMA::dbo TO KORVEL_USER
GO
