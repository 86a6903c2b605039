IF OBJECT_ID('dbo.SECURITY_PASSWORD_CHANGED', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_PASSWORD_CHANGED
GO
-- Called by a user who has changed the own password: it isn't the one any more that an administrator was shown.
CREATE PROCEDURE dbo.SECURITY_PASSWORD_CHANGED AS
SET NOCOUNT ON
UPDATE dbo.CFG_UserProfile SET MustChangePassword = 0 WHERE User_ID = dbo.CurrentUserKey()
GO
