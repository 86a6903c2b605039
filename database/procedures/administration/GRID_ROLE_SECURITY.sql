IF OBJECT_ID('dbo.GRID_ROLE_SECURITY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_ROLE_SECURITY
GO
-- Every branch, and whether a role has access to it.
CREATE PROCEDURE dbo.GRID_ROLE_SECURITY @sort nvarchar(100) = '2', @role nvarchar(36) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT CASE WHEN P.IsAccessList = 1 THEN 'Yes' ELSE '-' END AS Access, B.Branch_ID AS [Branch ID], B.Branch_Name AS Name
INTO #rows
FROM dbo.CFG_BranchProfile B
LEFT JOIN dbo.USERROLEBRANCH P ON P.BRANCHKEY = B.Branch_ID AND P.USERROLEKEY = @role
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
