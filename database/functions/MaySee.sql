IF OBJECT_ID('dbo.MaySee') IS NOT NULL DROP FUNCTION dbo.MaySee
GO
-- Whether who is logged in may see a screen or another secured object: one of his groups allows it.
CREATE FUNCTION dbo.MaySee (@object nvarchar(100)) RETURNS bit AS
BEGIN
  DECLARE @user nvarchar(36)
  SET @user = dbo.CurrentUserKey()
  IF @user = 'SA'
    OR EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = @user AND Active = 1 AND IsAdministrator = 1)
    RETURN 1
  IF EXISTS (SELECT * FROM dbo.SecuredObjects WHERE ObjectName = @object)
    AND EXISTS (SELECT * FROM dbo.SECURITY_GROUP_MEMBER M
      JOIN dbo.SECURITY_GROUP S ON S.GroupKey = M.GroupKey
      LEFT JOIN dbo.SECURITY_GROUP_OBJECT O ON O.GroupKey = M.GroupKey AND O.ObjectName = @object
      WHERE M.UserKey = @user AND EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = @user AND Active = 1)
        AND ISNULL(O.AccessLevel, S.DefaultAccess) < 3)
    RETURN 1
  RETURN 0
END
GO
