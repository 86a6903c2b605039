-- Who may neither enter nor approve timecards, nor edit payroll or billing, only looks at timecards: SECURITY_CLOSE
-- denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOTIMECARDS') CREATE ROLE KORVEL_NOTIMECARDS
GO
