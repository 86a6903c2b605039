IF OBJECT_ID('dbo.JexSYS_SecurityCheck', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_SecurityCheck
GO
-- Whether the connected user has a right: the name of one of the user's own rights, or of a secured object. 1 = yes.
CREATE PROCEDURE dbo.JexSYS_SecurityCheck @ProcessName nvarchar(100) AS
SET NOCOUNT ON
DECLARE @user nvarchar(36), @allowed int
SET @user = dbo.CurrentUserKey()
SET @allowed = 0
IF @user = 'SA'
  OR EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = @user AND Active = 1 AND IsAdministrator = 1)
  SET @allowed = 1
ELSE IF EXISTS (SELECT * FROM dbo.SECURITY_OBJECT WHERE ObjectName = @ProcessName)
   AND EXISTS (SELECT * FROM dbo.SECURITY_GROUP_MEMBER M
               JOIN dbo.SECURITY_GROUP S ON S.GroupKey = M.GroupKey
               LEFT JOIN dbo.SECURITY_GROUP_OBJECT O ON O.GroupKey = M.GroupKey AND O.ObjectName = @ProcessName
               WHERE M.UserKey = @user AND ISNULL(O.AccessLevel, S.DefaultAccess) < 3)
  SET @allowed = 1
SELECT @allowed AS IsAllowed
GO
