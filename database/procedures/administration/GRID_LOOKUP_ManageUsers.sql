IF OBJECT_ID('dbo.GRID_LOOKUP_ManageUsers', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_ManageUsers
GO
-- All users, the server's own administrator excepted.
CREATE PROCEDURE dbo.GRID_LOOKUP_ManageUsers @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT User_ID AS [User ID], RTRIM(ISNULL(Last_Name, '')) + ', ' + RTRIM(ISNULL(First_Name, '')) AS Name,
  branch_id AS Branch, CONVERT(int, Active) AS Active, CONVERT(int, IsAdministrator) AS Administrator
INTO #rows FROM dbo.CFG_UserProfile WHERE User_ID <> 'SA'
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
