IF OBJECT_ID('dbo.user_notification_client', 'P') IS NOT NULL DROP PROCEDURE dbo.user_notification_client
GO
-- How many web submissions wait for the approval of a user: those of the user's own employees, contacts and orders.
CREATE PROCEDURE dbo.user_notification_client @UserKey nvarchar(36) AS
SET NOCOUNT ON
SELECT (SELECT COUNT(*) FROM dbo.EmployeeMaster
  WHERE UserOwner = @UserKey AND (ApprovalPending IS NOT NULL OR ApprovalPendingType IS NOT NULL))
     + (SELECT COUNT(*) FROM dbo.ContactMaster
     WHERE UserOwner = @UserKey AND (ApprovalPending IS NOT NULL OR ApprovalPendingType IS NOT NULL))
     + (SELECT COUNT(*) FROM dbo.OrderMaster
     WHERE User_Owner = @UserKey AND (ApprovalPending IS NOT NULL OR ApprovalPendingType IS NOT NULL)) AS Waiting
GO
