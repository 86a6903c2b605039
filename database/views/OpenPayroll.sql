IF OBJECT_ID('dbo.OpenPayroll', 'V') IS NOT NULL DROP VIEW dbo.OpenPayroll
GO
-- The payroll batches that who is logged in may see: somebody in them, or the timecards that they pay, belong to a branch
-- that is open to him.
CREATE VIEW dbo.OpenPayroll AS
SELECT BatchKey
FROM dbo.PRHist
WHERE BatchKey IS NOT NULL AND (BranchKey IS NULL OR BranchKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
UNION ALL
SELECT PayrollBatchKey
FROM dbo.AIM_Batch
WHERE PayrollBatchKey IS NOT NULL
  AND (ProfitCenterKey IS NULL OR ProfitCenterKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
GO
