-- Who lacks "Approve Timecard Batches" enters timecards by the procedures alone, which have changed ones approved anew:
-- SECURITY_CLOSE denies, SECURITY_ROLES keeps the members.
IF NOT EXISTS (SELECT * FROM sysusers WHERE name = 'KORVEL_NOAPPROVAL') CREATE ROLE KORVEL_NOAPPROVAL
GO
