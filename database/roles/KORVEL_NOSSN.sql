-- Who lacks "Edit/View SSNs": the tables' scripts deny reading them, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOSSN') CREATE ROLE KORVEL_NOSSN
GO
