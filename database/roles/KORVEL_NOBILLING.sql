-- Who lacks "Edit Customer Billing and Credit" voids, writes off and approves nothing of what customers owe:
-- SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOBILLING') CREATE ROLE KORVEL_NOBILLING
GO
