IF OBJECT_ID('dbo.JexSYS_FIXUSERS', 'P') IS NOT NULL DROP PROCEDURE dbo.JexSYS_FIXUSERS
GO
-- Ties users of this database to the logins of the same name again, as after a database came from another server.
CREATE PROCEDURE dbo.JexSYS_FIXUSERS @repair int = 1 AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @user sysname, @command nvarchar(400)
SELECT U.name INTO #orphans
FROM sysusers U
JOIN master..syslogins L ON L.name = U.name COLLATE DATABASE_DEFAULT
WHERE U.islogin = 1 AND U.sid <> L.sid AND U.name NOT IN ('dbo', 'guest')
WHILE @repair = 1 AND EXISTS (SELECT * FROM #orphans)
BEGIN
  SELECT TOP 1 @user = name FROM #orphans
  SET @command = 'ALTER USER ' + QUOTENAME(@user) + ' WITH LOGIN = ' + QUOTENAME(@user)
  EXEC (@command)
  DELETE #orphans WHERE name = @user
END
GO
