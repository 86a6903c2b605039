IF OBJECT_ID('dbo.SECURITY_ROLES', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_ROLES
GO
-- Keeps in the closing roles whom the permissions of "Manage Users" leave out: without any right to payroll, pay is
-- closed; without any to billing or payroll, whose checks come out of the same checkbooks, the books are.
CREATE PROCEDURE dbo.SECURITY_ROLES AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @changes nvarchar(max)
SELECT R.name AS Role, U.name AS Member
INTO #now
FROM sysmembers M
JOIN sysusers U ON U.uid = M.memberuid
JOIN sysusers R ON R.uid = M.groupuid
WHERE R.name IN ('KORVEL_NOPAY', 'KORVEL_NOBOOKS')
SELECT R.Role, U.name AS Member
INTO #meant
FROM dbo.CFG_UserProfile P
JOIN sysusers U ON U.name = P.User_ID
JOIN (SELECT 'KORVEL_NOPAY' AS Role UNION SELECT 'KORVEL_NOBOOKS') R
  ON R.Role = 'KORVEL_NOPAY' OR P.IsBillingView = 0 AND P.IsBillingEdit = 0
WHERE P.Active = 1 AND P.IsAdministrator = 0 AND P.IsPayrollView = 0 AND P.IsPayrollEdit = 0
SET @changes = dbo.Joined((
  SELECT ' ALTER ROLE ' + Role + ' ' + What + ' MEMBER ' + QUOTENAME(Member)
    + CASE WHEN Role = 'KORVEL_NOPAY' THEN ' ALTER USER ' + QUOTENAME(Member) + ' WITH DEFAULT_SCHEMA = '
        + CASE What WHEN 'ADD' THEN 'hiring' ELSE 'dbo' END ELSE '' END
  FROM (SELECT Role, Member, 'ADD' AS What FROM #meant EXCEPT SELECT Role, Member, 'ADD' FROM #now
        UNION ALL
        (SELECT Role, Member, 'DROP' FROM #now EXCEPT SELECT Role, Member, 'DROP' FROM #meant)) C
  FOR XML PATH('')))
IF @changes IS NOT NULL EXEC (@changes)
GO
