IF OBJECT_ID('dbo.GRID_USER_SECURITY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_USER_SECURITY
GO
-- Every branch, and whether a user has access to it.
CREATE PROCEDURE dbo.GRID_USER_SECURITY @sort nvarchar(100) = '2', @user nvarchar(36) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CASE WHEN P.IsAccessList = 1 OR U.branch_id = B.Branch_ID THEN 'Yes' ELSE '-' END AS Access,
  B.Branch_ID AS [Branch ID], B.Branch_Name AS Name
INTO #rows
FROM dbo.CFG_BranchProfile B
LEFT JOIN dbo.PHYSICAL_SS_BRANCH_PRIVILEGE P ON P.BranchKey = B.Branch_ID AND P.UserKey = @user
LEFT JOIN dbo.CFG_UserProfile U ON U.User_ID = @user
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
