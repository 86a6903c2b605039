IF OBJECT_ID('dbo.LOOKUP_SECURITY_GROUP_OBJECT', 'P') IS NOT NULL DROP PROCEDURE dbo.LOOKUP_SECURITY_GROUP_OBJECT
GO
-- Everything that can be secured, with a group's access to it: None, R, R/W or R/W/D. The screen marks in the first
-- column what the user has changed.
CREATE PROCEDURE dbo.LOOKUP_SECURITY_GROUP_OBJECT @sort nvarchar(100) = '2', @group nvarchar(50) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT '' AS Changed, G.Name AS [Group], O.ObjectName AS Name, O.ObjectType AS Type,
  CASE ISNULL(A.AccessLevel, G.DefaultAccess) WHEN 0 THEN 'R/W/D' WHEN 1 THEN 'R/W' WHEN 2 THEN 'R' ELSE 'None'
  END AS Access, 0 AS [Select], O.Description
INTO #rows
FROM dbo.SECURITY_GROUP G
CROSS JOIN dbo.SecuredObjects O
LEFT JOIN dbo.SECURITY_GROUP_OBJECT A ON A.GroupKey = G.GroupKey AND A.ObjectName = O.ObjectName
WHERE G.Name = @group
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
