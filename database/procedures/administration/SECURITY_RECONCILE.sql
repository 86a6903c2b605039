IF OBJECT_ID('dbo.SECURITY_RECONCILE', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_RECONCILE
GO
-- Brings rights in line after users, roles, groups or branches have changed: rows of deleted ones go, active users are
-- in the roles that their permissions ask for, and users who were deleted or made inactive can no longer log in.
-- Programs that are open read the rights again.
CREATE PROCEDURE dbo.SECURITY_RECONCILE AS
SET NOCOUNT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
IF dbo.IsAdministrator() = 0
BEGIN
  RAISERROR ('Only administrators can do this.', 16, 1)
  RETURN
END
DECLARE @user sysname, @command nvarchar(400)
BEGIN TRANSACTION
UPDATE dbo.CFG_CONFIGURATION SET RightsVersion = RightsVersion + 1
DELETE dbo.USERROLEBRANCH
WHERE USERROLEKEY NOT IN (SELECT USERROLEKEY FROM dbo.USERROLE)
  OR BRANCHKEY NOT IN (SELECT Branch_ID FROM dbo.CFG_BranchProfile)
DELETE dbo.PHYSICAL_SS_BRANCH_PRIVILEGE
WHERE UserKey NOT IN (SELECT User_ID FROM dbo.CFG_UserProfile)
  OR BranchKey NOT IN (SELECT Branch_ID FROM dbo.CFG_BranchProfile)
DELETE dbo.SECURITY_GROUP_MEMBER WHERE UserKey NOT IN (SELECT User_ID FROM dbo.CFG_UserProfile)
DELETE dbo.UserProfileSettings WHERE UserKey NOT IN (SELECT User_ID FROM dbo.CFG_UserProfile) -- mailbox and all
DELETE dbo.TABROLES WHERE UserKey IS NOT NULL AND UserKey NOT IN (SELECT User_ID FROM dbo.CFG_UserProfile)
COMMIT TRANSACTION

-- Members of the role who are no active users any more lose their access to this database.
SELECT U.name, 1 AS HasAccess INTO #gone
FROM sysusers U
JOIN sysmembers M ON M.memberuid = U.uid
JOIN sysusers R ON R.uid = M.groupuid AND R.name = 'KORVEL_USER'
WHERE U.name NOT IN (SELECT User_ID FROM dbo.CFG_UserProfile WHERE Active = 1)
DELETE dbo.CFG_LOCK WHERE USER_ID IN (SELECT name FROM #gone) -- they save nothing any more
WHILE EXISTS (SELECT * FROM #gone WHERE HasAccess = 1)
BEGIN
  SELECT TOP 1 @user = name FROM #gone WHERE HasAccess = 1
  SET @command = 'DROP USER ' + QUOTENAME(@user)
  EXEC (@command)
  UPDATE #gone SET HasAccess = 0 WHERE name = @user
END

-- Their logins go, too, now or at the first time that they aren't in use, at the latest before somebody gets the same
-- name. Those stay that somebody needs for the server itself or for another database on it: only who sees all databases
-- can tell.
SELECT L.name, L.sid
INTO #logins
FROM master..syslogins L
WHERE (L.name COLLATE DATABASE_DEFAULT IN (SELECT name FROM #gone)
    OR L.name COLLATE DATABASE_DEFAULT IN (SELECT User_ID FROM dbo.CFG_UserProfile))
  AND L.sysadmin = 0
  AND L.securityadmin = 0
  AND L.serveradmin = 0
  AND L.isntname = 0
  AND IS_SRVROLEMEMBER('sysadmin') = 1
  AND NOT EXISTS (SELECT * FROM sysusers WHERE sid = L.sid OR name = L.name COLLATE DATABASE_DEFAULT)
  AND NOT EXISTS (SELECT * FROM master..sysprocesses WHERE loginame = L.name)
SELECT name INTO #databases
FROM master..sysdatabases
WHERE name NOT IN ('master', 'tempdb', 'model', 'msdb', DB_NAME()) AND HAS_DBACCESS(name) = 1
  AND EXISTS (SELECT * FROM #logins)
WHILE EXISTS (SELECT * FROM #databases)
BEGIN
  SELECT TOP 1 @user = name FROM #databases
  SET @command = 'DELETE #logins WHERE sid IN (SELECT sid FROM ' + QUOTENAME(@user) + '..sysusers WHERE islogin = 1)'
  EXEC (@command)
  DELETE #databases WHERE name = @user
END
WHILE EXISTS (SELECT * FROM #logins)
BEGIN
  SELECT TOP 1 @user = name FROM #logins
  SET @command = 'DROP LOGIN ' + QUOTENAME(@user)
  BEGIN TRY
    EXEC (@command)
  END TRY
  BEGIN CATCH -- it owns a job or a database: that is the server's matter
    SET @command = NULL
  END CATCH
  DELETE #logins WHERE name = @user
END
EXEC dbo.SECURITY_ROLES
GO
