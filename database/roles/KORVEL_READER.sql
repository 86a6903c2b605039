-- Who has a permission to view at most: of timecards, payroll and the books nothing can be written. SECURITY_CLOSE denies,
-- SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_READER') CREATE ROLE KORVEL_READER
GO
