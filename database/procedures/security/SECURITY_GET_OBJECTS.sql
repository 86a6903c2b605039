IF OBJECT_ID('dbo.SECURITY_GET_OBJECTS', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_GET_OBJECTS
GO
-- What the connected user may do with each screen, command and report, as "name,level": 0 everything, 1 no delete,
-- 2 read only, 3 nothing. Of several groups the most generous counts; a user without a group may do nothing,
-- nor who is no longer active, an administrator everything.
CREATE PROCEDURE dbo.SECURITY_GET_OBJECTS AS
SET NOCOUNT ON
DECLARE @user nvarchar(36)
SET @user = dbo.CurrentUserKey()
IF @user = 'SA'
  OR EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = @user AND Active = 1 AND IsAdministrator = 1)
  SELECT ObjectName + ',0' AS ObjectLevel FROM dbo.SecuredObjects ORDER BY ObjectName
ELSE
  SELECT S.ObjectName + ',' + CONVERT(char(1), ISNULL(L.AccessLevel, 3)) AS ObjectLevel
  FROM dbo.SecuredObjects S
  LEFT JOIN (SELECT O.ObjectName, MIN(ISNULL(G.AccessLevel, S.DefaultAccess)) AS AccessLevel
             FROM dbo.SECURITY_GROUP_MEMBER M JOIN dbo.SECURITY_GROUP S ON S.GroupKey = M.GroupKey
             CROSS JOIN dbo.SecuredObjects O
             LEFT JOIN dbo.SECURITY_GROUP_OBJECT G ON G.GroupKey = M.GroupKey AND G.ObjectName = O.ObjectName
             WHERE M.UserKey = @user AND EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = @user AND Active = 1)
             GROUP BY O.ObjectName) L ON L.ObjectName = S.ObjectName
  ORDER BY S.ObjectName
GO
