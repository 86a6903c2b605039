IF OBJECT_ID('dbo.PR_BUILD_CLEAR_WORK', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_CLEAR_WORK
GO
-- Forgets what payroll runs have left that broke off, and checks that workstations were printing when they went away;
-- tells so.
CREATE PROCEDURE dbo.PR_BUILD_CLEAR_WORK AS
SET NOCOUNT, XACT_ABORT ON
BEGIN TRANSACTION
EXEC dbo.PR_BUILD_EMPTY_WORK
DELETE dbo.PR_WORK_BUILD_CHECK_PRINT
WHERE process_id <> @@SPID
  AND APPLOCK_TEST('public', 'Connection ' + CONVERT(nvarchar(10), process_id), 'Exclusive', 'Session') = 1
COMMIT TRANSACTION
SELECT 'The payroll calculations have been reset. Approved batches can be calculated again.' AS Message
GO
