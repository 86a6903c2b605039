IF OBJECT_ID('dbo.portal_ee_timecard_notify', 'P') IS NOT NULL DROP PROCEDURE dbo.portal_ee_timecard_notify
GO
-- Asks people by the web portal to approve timecards. The portal brings its own procedure; without it nobody would
-- hear.
CREATE PROCEDURE dbo.portal_ee_timecard_notify @type nvarchar(50) AS
SET NOCOUNT ON
RAISERROR ('The web portal is not installed, so no one was notified.', 16, 1)
GO
