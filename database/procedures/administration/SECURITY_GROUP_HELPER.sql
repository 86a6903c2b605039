IF OBJECT_ID('dbo.SECURITY_GROUP_HELPER', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_GROUP_HELPER
GO
-- Keeps security groups: LIST; ADD name, description, group to copy; REMOVE group; USERLIST group; USERLISTMEMBERSHIP
-- user; USERADD and USERREMOVE group, user; OBJECTUPDATE group, object, level (0 all, 1 no delete, 2 read, 3 nothing).
CREATE PROCEDURE dbo.SECURITY_GROUP_HELPER @mode nvarchar(20), @first nvarchar(100) = NULL,
  @second nvarchar(255) = NULL, @third nvarchar(100) = NULL, @fourth nvarchar(100) = NULL AS
SET NOCOUNT, XACT_ABORT ON
IF dbo.IsAdministrator() = 0
BEGIN
  RAISERROR ('Only administrators can do this.', 16, 1)
  RETURN
END
DECLARE @group int
SELECT @group = GroupKey FROM dbo.SECURITY_GROUP WHERE Name = @first
IF @mode = 'LIST' SELECT Name FROM dbo.SECURITY_GROUP ORDER BY Name
BEGIN TRANSACTION
IF @mode = 'ADD' AND @group IS NULL
BEGIN
  INSERT INTO dbo.SECURITY_GROUP (Name, Description, DefaultAccess)
  SELECT @first, @second, ISNULL((SELECT DefaultAccess FROM dbo.SECURITY_GROUP WHERE Name = @third), 0)
  SET @group = SCOPE_IDENTITY()
  INSERT INTO dbo.SECURITY_GROUP_OBJECT (GroupKey, ObjectName, AccessLevel)
  SELECT @group, O.ObjectName, O.AccessLevel
  FROM dbo.SECURITY_GROUP_OBJECT O
  JOIN dbo.SECURITY_GROUP G ON G.GroupKey = O.GroupKey
  WHERE G.Name = @third
END
IF @mode = 'REMOVE' AND @first NOT IN ('(ALL)', '(NONE)')
BEGIN
  DELETE dbo.SECURITY_GROUP_OBJECT WHERE GroupKey = @group
  DELETE dbo.SECURITY_GROUP_MEMBER WHERE GroupKey = @group
  DELETE dbo.SECURITY_GROUP WHERE GroupKey = @group
END
IF @mode = 'USERLIST' SELECT UserKey FROM dbo.SECURITY_GROUP_MEMBER WHERE GroupKey = @group ORDER BY UserKey
IF @mode = 'USERLISTMEMBERSHIP'
  SELECT G.Name
  FROM dbo.SECURITY_GROUP_MEMBER M
  JOIN dbo.SECURITY_GROUP G ON G.GroupKey = M.GroupKey
  WHERE M.UserKey = @first
  ORDER BY G.Name
IF @mode = 'USERADD' AND @group IS NOT NULL
  AND NOT EXISTS (SELECT * FROM dbo.SECURITY_GROUP_MEMBER WHERE GroupKey = @group AND UserKey = @second)
  INSERT INTO dbo.SECURITY_GROUP_MEMBER (GroupKey, UserKey) VALUES (@group, @second)
IF @mode = 'USERREMOVE' DELETE dbo.SECURITY_GROUP_MEMBER WHERE GroupKey = @group AND UserKey = @second
IF @mode = 'OBJECTUPDATE' AND @group IS NOT NULL
BEGIN
  DELETE dbo.SECURITY_GROUP_OBJECT WHERE GroupKey = @group AND ObjectName = @second
  INSERT INTO dbo.SECURITY_GROUP_OBJECT (GroupKey, ObjectName, AccessLevel)
  VALUES (@group, @second, CONVERT(tinyint, @third))
  -- A group that has the same right to everything gets it to what later updates add, too.
  UPDATE G SET DefaultAccess = CONVERT(tinyint, @third)
  FROM dbo.SECURITY_GROUP G
  WHERE G.GroupKey = @group AND G.DefaultAccess <> CONVERT(tinyint, @third)
    AND NOT EXISTS (SELECT * FROM dbo.SECURITY_OBJECT S
      LEFT JOIN dbo.SECURITY_GROUP_OBJECT O ON O.GroupKey = G.GroupKey AND O.ObjectName = S.ObjectName
      WHERE ISNULL(O.AccessLevel, G.DefaultAccess) <> CONVERT(tinyint, @third))
END
COMMIT TRANSACTION
GO
