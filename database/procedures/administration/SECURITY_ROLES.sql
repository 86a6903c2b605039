IF OBJECT_ID('dbo.SECURITY_ROLES', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_ROLES
GO
-- Puts users into the roles that deny, by their permissions in "Manage Users". Pay is closed to those without any for
-- payroll; the books to those without any for billing or payroll, whose checks come out of the same checkbooks. Who may
-- edit neither timecards nor payroll nor billing writes nothing of them. Each other role stands for one permission.
CREATE PROCEDURE dbo.SECURITY_ROLES AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @changes nvarchar(max)
SELECT R.name AS Role, U.name AS Member
INTO #now
FROM sysmembers M
JOIN sysusers U ON U.uid = M.memberuid
JOIN sysusers R ON R.uid = M.groupuid
WHERE R.name IN ('KORVEL_NOPAY', 'KORVEL_NOBOOKS', 'KORVEL_READER', 'KORVEL_NOPIN', 'KORVEL_NOSSN', 'KORVEL_KEEPER',
  'KORVEL_NOBILLING', 'KORVEL_NOAPPROVAL')
SELECT R.Role, U.name AS Member
INTO #meant
FROM dbo.CFG_UserProfile P
JOIN sysusers U ON U.name = P.User_ID
CROSS APPLY (VALUES ('KORVEL_NOPAY', CONVERT(int, P.IsPayrollView) + P.IsPayrollEdit),
    ('KORVEL_NOBOOKS', CONVERT(int, P.IsPayrollView) + P.IsPayrollEdit + P.IsBillingView + P.IsBillingEdit),
    ('KORVEL_READER', CONVERT(int, P.IsPennonEdit) + P.IsPennonStatus + P.IsPayrollEdit + P.IsBillingEdit),
    ('KORVEL_NOPIN', P.IsInternetPasswordEdit), ('KORVEL_NOSSN', P.IsFullSSNVisible),
    ('KORVEL_KEEPER', P.IsHistoryEdit), ('KORVEL_NOBILLING', P.IsBillingEdit),
    ('KORVEL_NOAPPROVAL', P.IsPennonStatus)) R (Role, Rights)
WHERE P.Active = 1 AND P.IsAdministrator = 0 AND R.Rights = 0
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
