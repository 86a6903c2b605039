IF OBJECT_ID('dbo.SECURITY_ROLES', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_ROLES
GO
-- Keeps in the closing roles whom the permissions of "Manage Users" leave out: without any right to payroll, pay is
-- closed; without any to billing or payroll, whose checks come out of the same checkbooks, the books are. Without any to
-- edit timecards, payroll or billing nothing of them is written.
CREATE PROCEDURE dbo.SECURITY_ROLES AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @changes nvarchar(max)
SELECT R.name AS Role, U.name AS Member
INTO #now
FROM sysmembers M
JOIN sysusers U ON U.uid = M.memberuid
JOIN sysusers R ON R.uid = M.groupuid
WHERE R.name IN ('KORVEL_NOPAY', 'KORVEL_NOBOOKS', 'KORVEL_READER')
SELECT R.Role, U.name AS Member
INTO #meant
FROM (SELECT User_ID,
    CASE WHEN IsPayrollView = 1 OR IsPayrollEdit = 1 THEN 1 ELSE 0 END AS Payroll,
    CASE WHEN IsBillingView = 1 OR IsBillingEdit = 1 THEN 1 ELSE 0 END AS Billing,
    CASE
      WHEN IsPennonEdit = 1 OR IsPennonStatus = 1 OR IsPayrollEdit = 1 OR IsBillingEdit = 1 THEN 1
      ELSE 0
    END AS Edits
  FROM dbo.CFG_UserProfile
  WHERE Active = 1 AND IsAdministrator = 0) P
JOIN sysusers U ON U.name = P.User_ID
JOIN (VALUES ('KORVEL_NOPAY'), ('KORVEL_NOBOOKS'), ('KORVEL_READER')) R (Role)
  ON R.Role = 'KORVEL_NOPAY' AND Payroll = 0
    OR R.Role = 'KORVEL_NOBOOKS' AND Payroll = 0 AND Billing = 0
    OR R.Role = 'KORVEL_READER' AND Edits = 0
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
