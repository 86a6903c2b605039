IF OBJECT_ID('dbo.AccessTo') IS NOT NULL DROP FUNCTION dbo.AccessTo
GO
-- What who is logged in may do with a screen or another secured object, by the group that allows the most: 0 all,
-- 1 change, 2 read, 3 nothing.
CREATE FUNCTION dbo.AccessTo (@object nvarchar(100)) RETURNS int AS
BEGIN
  DECLARE @user nvarchar(36)
  IF dbo.IsAdministrator() = 1 RETURN 0
  SET @user = dbo.CurrentUserKey()
  RETURN ISNULL((SELECT MIN(ISNULL(O.AccessLevel, S.DefaultAccess))
    FROM dbo.SECURITY_GROUP_MEMBER M
    JOIN dbo.SECURITY_GROUP S ON S.GroupKey = M.GroupKey
    LEFT JOIN dbo.SECURITY_GROUP_OBJECT O ON O.GroupKey = M.GroupKey AND O.ObjectName = @object
    WHERE M.UserKey = @user
      AND EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = @user AND Active = 1)
      AND EXISTS (SELECT * FROM dbo.SecuredObjects WHERE ObjectName = @object)), 3)
END
GO
