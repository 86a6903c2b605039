IF OBJECT_ID('dbo.BID_UPDATE_TIMECARDHISTORY', 'P') IS NOT NULL DROP PROCEDURE dbo.BID_UPDATE_TIMECARDHISTORY
GO
-- Takes completed batches out of the list, but those of branches that are closed to who asks. Their timecards stay:
-- payroll, invoices and reports refer to them.
CREATE PROCEDURE dbo.BID_UPDATE_TIMECARDHISTORY @all int = 1 AS
SET NOCOUNT ON
UPDATE dbo.AIM_Batch SET IsArchived = 1
WHERE IsArchived = 0 AND PayrollStatus IN ('700', 'N/A') AND BillingStatus IN ('700', 'N/A')
  AND (ISNULL(ProfitCenterKey, '') = '' OR ProfitCenterKey IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
GO
