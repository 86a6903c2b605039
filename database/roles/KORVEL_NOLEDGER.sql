-- Who may change nothing on any screen of checkbooks and the ledger: SECURITY_CLOSE denies, SECURITY_ROLES keeps the
-- members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOLEDGER') CREATE ROLE KORVEL_NOLEDGER
GO
