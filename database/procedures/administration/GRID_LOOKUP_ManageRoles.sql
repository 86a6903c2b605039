IF OBJECT_ID('dbo.GRID_LOOKUP_ManageRoles', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_LOOKUP_ManageRoles
GO
-- Roles that new users can be made from.
CREATE PROCEDURE dbo.GRID_LOOKUP_ManageRoles @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT USERROLEKEY AS Role, BRANCHKEY AS Branch, LabelGroup AS [Label Group], DefaultRoleTab AS [Default Tab],
  CONVERT(int, IsAdministrator) AS Administrator, USERROLEKEY AS [Role ID] INTO #rows
FROM dbo.USERROLE
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
