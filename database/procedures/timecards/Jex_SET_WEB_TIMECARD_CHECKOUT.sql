IF OBJECT_ID('dbo.Jex_SET_WEB_TIMECARD_CHECKOUT', 'P') IS NOT NULL DROP PROCEDURE dbo.Jex_SET_WEB_TIMECARD_CHECKOUT
GO
-- Reserves the waiting web timecards of a group for this connection. The statuses come as '/A/P/'.
CREATE PROCEDURE dbo.Jex_SET_WEB_TIMECARD_CHECKOUT @customer_id char(8), @weekending datetime, @branch_id nvarchar(8),
  @status_list nvarchar(50) AS
SET NOCOUNT ON
UPDATE dbo.WebTimecard SET checkout_spid = @@SPID
WHERE CustomerKey = @customer_id AND WeekEnding = @weekending AND ISNULL(BranchKey, '') = ISNULL(@branch_id, '')
  AND IsImported = 0 AND @status_list LIKE '%/' + Status + '/%'
GO
