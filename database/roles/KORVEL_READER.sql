-- Who has a permission to view at most, and may change nothing on any screen of payroll, payables, checkbooks and the
-- ledger, writes nothing but the front office's records. SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_READER') CREATE ROLE KORVEL_READER
GO
