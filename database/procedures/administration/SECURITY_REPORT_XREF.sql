IF OBJECT_ID('dbo.SECURITY_REPORT_XREF', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_REPORT_XREF
GO
-- Which users are in which security groups.
CREATE PROCEDURE dbo.SECURITY_REPORT_XREF AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT U.User_ID AS [User], RTRIM(U.First_Name) + ' ' + RTRIM(U.Last_Name) AS Name,
  ISNULL(G.Name, CASE WHEN U.IsAdministrator = 1 THEN '(administrator)' ELSE '(no group)' END) AS [Group]
FROM dbo.CFG_UserProfile U
LEFT JOIN dbo.SECURITY_GROUP_MEMBER M ON M.UserKey = U.User_ID
LEFT JOIN dbo.SECURITY_GROUP G ON G.GroupKey = M.GroupKey
WHERE U.Active = 1 ORDER BY U.User_ID, G.Name
GO
