IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_PRDED', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRDED
GO
-- All taxes with their steps, for the calculation of the payroll run. Here and in the other lists amounts are whole
-- cents, rates units of 1/10,000,000.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRDED AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT DeductionKey, IsActive, Step01, Step02, Step03, Step04, Step05, Step06, Step07, Step08, Step09, Step10
FROM dbo.PR_DEDUCTION
WHERE Classification <> 'O'
GO
