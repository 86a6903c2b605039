-- Everybody's own branch once stood among those that were given. Who moved to another one kept it.
DELETE P
FROM dbo.PHYSICAL_SS_BRANCH_PRIVILEGE P
JOIN dbo.CFG_UserProfile U ON U.User_ID = P.UserKey AND U.branch_id = P.BranchKey
GO
