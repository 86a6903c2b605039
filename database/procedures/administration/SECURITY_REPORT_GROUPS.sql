IF OBJECT_ID('dbo.SECURITY_REPORT_GROUPS', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_REPORT_GROUPS
GO
-- What every security group may do: the objects that differ from the group's usual access.
CREATE PROCEDURE dbo.SECURITY_REPORT_GROUPS AS
SET NOCOUNT ON
SELECT G.Name AS [Group], ISNULL(O.ObjectName, '(all others)') AS Object,
  CASE ISNULL(O.AccessLevel, G.DefaultAccess)
    WHEN 0 THEN 'Read, write, delete'
    WHEN 1 THEN 'Read, write'
    WHEN 2 THEN 'Read'
    ELSE 'None'
  END AS Access,
  S.Description
FROM dbo.SECURITY_GROUP G
LEFT JOIN (SELECT GroupKey, ObjectName, AccessLevel
  FROM dbo.SECURITY_GROUP_OBJECT
  UNION ALL
  SELECT GroupKey, NULL, NULL
  FROM dbo.SECURITY_GROUP) O ON O.GroupKey = G.GroupKey
LEFT JOIN dbo.SecuredObjects S ON S.ObjectName = O.ObjectName
ORDER BY G.Name, CASE WHEN O.ObjectName IS NULL THEN 1 ELSE 0 END, O.ObjectName
GO
