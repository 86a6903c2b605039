IF OBJECT_ID('dbo.PR_BUILD_TAX_ENGINE_GRID_PRDED', 'P') IS NOT NULL DROP PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRDED
GO
-- All taxes with their steps, for the calculation of the payroll run. The program reads the columns by their places,
-- here and in the other lists; amounts are whole cents, rates units of 1/10,000,000.
CREATE PROCEDURE dbo.PR_BUILD_TAX_ENGINE_GRID_PRDED AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT DeductionKey, IsActive, ISNULL(Step01, ''), ISNULL(Step02, ''), ISNULL(Step03, ''), ISNULL(Step04, ''),
  ISNULL(Step05, ''), ISNULL(Step06, ''), ISNULL(Step07, ''), ISNULL(Step08, ''), ISNULL(Step09, ''), ISNULL(Step10, '')
FROM dbo.PR_DEDUCTION WHERE Classification <> 'O'
GO
