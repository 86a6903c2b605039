IF OBJECT_ID('dbo.PR_BUILD_CLEAR_WORK', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_CLEAR_WORK
GO
-- Forgets a payroll calculation that was left unfinished, and checks that workstations were printing when they went away.
CREATE PROCEDURE dbo.PR_BUILD_CLEAR_WORK AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
EXEC dbo.PR_BUILD_EMPTY_WORK
DELETE dbo.PR_WORK_BUILD_CHECK_PRINT WHERE process_id NOT IN (SELECT spid FROM master..sysprocesses)
COMMIT TRANSACTION
SELECT 'The payroll calculations have been reset.' AS Message
GO
