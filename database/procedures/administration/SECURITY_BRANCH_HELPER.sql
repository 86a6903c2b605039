IF OBJECT_ID('dbo.SECURITY_BRANCH_HELPER', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_BRANCH_HELPER
GO
-- Gives a user access to a branch, or takes it.
CREATE PROCEDURE dbo.SECURITY_BRANCH_HELPER @user nvarchar(36), @branch nvarchar(8), @access int AS
SET NOCOUNT ON
IF dbo.IsAdministrator() = 0
BEGIN
  RAISERROR ('Only administrators can do this.', 16, 1)
  RETURN
END
UPDATE dbo.PHYSICAL_SS_BRANCH_PRIVILEGE SET IsAccessList = @access WHERE UserKey = @user AND BranchKey = @branch
IF @@ROWCOUNT = 0
  INSERT INTO dbo.PHYSICAL_SS_BRANCH_PRIVILEGE (UserKey, BranchKey, IsAccessList)
  VALUES (@user, @branch, @access)
GO
