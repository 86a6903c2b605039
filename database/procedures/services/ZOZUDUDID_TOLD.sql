IF OBJECT_ID('dbo.ZOZUDUDID_TOLD', 'P') IS NOT NULL DROP PROCEDURE dbo.ZOZUDUDID_TOLD
GO
-- The timesheet service has been told of a record. What has changed since then is told anew.
CREATE PROCEDURE dbo.ZOZUDUDID_TOLD @context char(2), @record char(8), @last int AS
SET NOCOUNT ON
DELETE FROM dbo.ZozuDudidChange WHERE Context = @context AND RecordKey = @record AND ChangeKey <= @last
GO
