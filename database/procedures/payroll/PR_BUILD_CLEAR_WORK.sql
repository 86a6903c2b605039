IF OBJECT_ID('dbo.PR_BUILD_CLEAR_WORK', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_CLEAR_WORK
GO
-- Forgets what payroll runs have left that broke off, and tells so.
CREATE PROCEDURE dbo.PR_BUILD_CLEAR_WORK AS
SET NOCOUNT ON
EXEC dbo.PR_BUILD_EMPTY_WORK
SELECT 'The payroll calculations have been reset. Approved batches can be calculated again.' AS Message
GO
