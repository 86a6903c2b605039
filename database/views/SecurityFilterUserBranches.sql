IF OBJECT_ID('dbo.SecurityFilterUserBranches', 'V') IS NOT NULL DROP VIEW dbo.SecurityFilterUserBranches
GO
-- The branches that the connected user may see: the user's own, those given to the user, and all for the administrator.
CREATE VIEW dbo.SecurityFilterUserBranches AS
SELECT B.Branch_ID AS BranchKey
FROM dbo.CFG_BranchProfile B
WHERE dbo.CurrentUserKey() = 'SA'
   OR EXISTS (SELECT * FROM dbo.CFG_UserProfile U WHERE U.User_ID = dbo.CurrentUserKey() AND U.branch_id = B.Branch_ID)
   OR EXISTS (SELECT * FROM dbo.PHYSICAL_SS_BRANCH_PRIVILEGE P
              WHERE P.UserKey = dbo.CurrentUserKey() AND P.BranchKey = B.Branch_ID AND P.IsAccessList <> 0)
GO
