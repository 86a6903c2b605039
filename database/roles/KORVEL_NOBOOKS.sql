-- Who has nothing to do with money: receivables, payables, banks and the ledger are closed, and of all other tables only
-- those of the front office can be written. SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOBOOKS') CREATE ROLE KORVEL_NOBOOKS
GO
