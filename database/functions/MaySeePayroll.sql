IF OBJECT_ID('dbo.MaySeePayroll') IS NOT NULL DROP FUNCTION dbo.MaySeePayroll
GO
-- Whether who is logged in may see what concerns somebody's pay. A login without a profile is the server's own.
CREATE FUNCTION dbo.MaySeePayroll () RETURNS bit AS
BEGIN
  IF EXISTS (SELECT * FROM dbo.CFG_UserProfile WHERE User_ID = dbo.CurrentUserKey() AND IsPayrollEdit = 0) RETURN 0
  RETURN 1
END
GO
