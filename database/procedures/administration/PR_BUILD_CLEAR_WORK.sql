IF OBJECT_ID('dbo.PR_BUILD_CLEAR_WORK', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_CLEAR_WORK
GO
-- Empties the work tables of a payroll calculation that was left unfinished.
CREATE PROCEDURE dbo.PR_BUILD_CLEAR_WORK AS
SET NOCOUNT ON
DELETE dbo.PR_WORK_BUILD_TAX_ENGINE
DELETE dbo.PR_WORK_BUILD_DEDUCTION
SELECT 'The payroll calculations have been reset.' AS Message
GO
