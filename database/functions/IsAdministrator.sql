IF OBJECT_ID('dbo.IsAdministrator') IS NOT NULL DROP FUNCTION dbo.IsAdministrator
GO
-- 1 for the owner of the database and for active users with the right to administer. Procedures that write users,
-- rights, settings or what workstations install ask it first.
CREATE FUNCTION dbo.IsAdministrator () RETURNS int AS
BEGIN
  RETURN CASE WHEN IS_MEMBER('db_owner') = 1 OR IS_SRVROLEMEMBER('sysadmin') = 1 THEN 1
              WHEN EXISTS (SELECT * FROM dbo.CFG_UserProfile
              WHERE User_ID = dbo.CurrentUserKey() AND Active = 1 AND IsAdministrator = 1) THEN 1
              ELSE 0 END
END
GO
