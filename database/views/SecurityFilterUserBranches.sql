IF OBJECT_ID('dbo.SecurityFilterUserBranches', 'V') IS NOT NULL DROP VIEW dbo.SecurityFilterUserBranches
GO
-- The branches that the connected user may see: the user's own, those given to the user, and all for the administrator.
-- Many lists ask it row by row, so it finds the user's key by itself: a function of ours would be called each time.
CREATE VIEW dbo.SecurityFilterUserBranches AS
SELECT B.Branch_ID AS BranchKey
FROM dbo.CFG_BranchProfile B
CROSS JOIN (SELECT UPPER(SUBSTRING(SYSTEM_USER, CHARINDEX('\', SYSTEM_USER) + 1, 36)) AS UserKey) M
WHERE M.UserKey = 'SA'
  OR EXISTS (SELECT * FROM dbo.CFG_UserProfile U WHERE U.User_ID = M.UserKey AND U.branch_id = B.Branch_ID)
  OR EXISTS (SELECT * FROM dbo.PHYSICAL_SS_BRANCH_PRIVILEGE P
    WHERE P.UserKey = M.UserKey AND P.BranchKey = B.Branch_ID AND P.IsAccessList <> 0)
GO
