IF OBJECT_ID('dbo.IsPayrollOpen') IS NOT NULL DROP FUNCTION dbo.IsPayrollOpen
GO
-- Whether who is logged in may see a payroll batch: somebody in it, or the timecards that it pays, belong to a branch
-- that is open to him.
CREATE FUNCTION dbo.IsPayrollOpen (@batch int) RETURNS bit AS
BEGIN
  IF EXISTS (SELECT * FROM dbo.PRHist
      WHERE BatchKey = @batch AND (BranchKey IS NULL OR BranchKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH)))
    OR EXISTS (SELECT * FROM dbo.AIM_Batch
      WHERE PayrollBatchKey = @batch
        AND (ProfitCenterKey IS NULL OR ProfitCenterKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH)))
    RETURN 1
  RETURN 0
END
GO
