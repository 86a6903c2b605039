IF OBJECT_ID('dbo.user_notification_client', 'P') IS NOT NULL DROP PROCEDURE dbo.user_notification_client
GO
-- How many entries of the approval queue wait for a user.
CREATE PROCEDURE dbo.user_notification_client @UserKey nvarchar(36) AS
SET NOCOUNT ON
CREATE TABLE #queue (Submitted datetime NULL, Status nvarchar(50) NULL, Name nvarchar(200) NULL,
  Detail nvarchar(200) NULL,
  Owner nvarchar(50) NULL, Type nvarchar(5) NULL, EmployeeID char(8) NULL, ContactID char(8) NULL, OrderID char(8) NULL)
INSERT INTO #queue EXEC dbo.GRID_VELMORA '1', @UserKey
SELECT COUNT(*) AS Waiting FROM #queue
GO
