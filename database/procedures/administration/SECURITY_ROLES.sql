IF OBJECT_ID('dbo.SECURITY_ROLES', 'P') IS NOT NULL DROP PROCEDURE dbo.SECURITY_ROLES
GO
-- Puts users into the roles that deny, by their permissions in "Manage Users" and by what their groups let them change.
-- Pay is closed to those without any permission for payroll; the books to those without any for billing or payroll,
-- whose checks come out of the same checkbooks. Who may edit neither timecards nor payroll nor billing writes no
-- timecards. Payroll, payables and the ledger are changed by who may change one of their screens, and opens the Payroll
-- and Accounting Manager, which leads there. Who is in no group can't log in to Korvel, and has no permission in other
-- programs either.
CREATE PROCEDURE dbo.SECURITY_ROLES AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @changes nvarchar(max)
SELECT R.name AS Role, U.name AS Member
INTO #now
FROM sysmembers M
JOIN sysusers U ON U.uid = M.memberuid
JOIN sysusers R ON R.uid = M.groupuid
WHERE R.name LIKE 'KORVEL[_]%' AND R.name <> 'KORVEL_USER'
SELECT M.UserKey, MAX(A.IsPayroll) AS Payroll, MAX(A.IsPayables) AS Payables, MAX(A.IsLedger) AS Ledger
INTO #open
FROM dbo.SECURITY_GROUP_MEMBER M
JOIN dbo.SECURITY_GROUP G ON G.GroupKey = M.GroupKey
CROSS JOIN dbo.SECURITY_OBJECT S
JOIN (VALUES ('EX0[3678]', 1, 0, 0), ('EX1[0135689]', 1, 0, 0), ('EX2[0124]', 1, 0, 0), ('EM2[6-9]', 1, 0, 0),
    ('AP[0-9][0-9]', 0, 1, 0), ('PEO04', 0, 1, 0), ('GL[0-9][0-9]', 0, 0, 1), ('PEO[0-9][0-9]', 0, 0, 1),
    ('EX14', 0, 0, 1), ('EX2[35]', 0, 0, 1), ('AD21', 1, 0, 1)) A (Screen, IsPayroll, IsPayables, IsLedger)
  ON S.ObjectName LIKE A.Screen
LEFT JOIN dbo.SECURITY_GROUP_OBJECT O ON O.GroupKey = M.GroupKey AND O.ObjectName = S.ObjectName
WHERE ISNULL(O.AccessLevel, G.DefaultAccess) < 2
GROUP BY M.UserKey
SELECT R.Role, U.name AS Member
INTO #meant
FROM dbo.CFG_UserProfile P
JOIN sysusers U ON U.name = P.User_ID
LEFT JOIN #open O ON O.UserKey = P.User_ID
  AND 1 IN (P.IsPayrollView, P.IsPayrollEdit, P.IsBillingEdit, P.IsPennonEdit, P.IsPennonStatus)
CROSS APPLY (SELECT CONVERT(int, P.IsPayrollView) + P.IsPayrollEdit AS Pay,
    CONVERT(int, P.IsBillingView) + P.IsBillingEdit AS Billing,
    CONVERT(int, P.IsPennonEdit) + P.IsPennonStatus + P.IsPayrollEdit + P.IsBillingEdit AS Edits,
    ISNULL(O.Payroll, 0) AS Payroll, ISNULL(O.Payables, 0) AS Payables, ISNULL(O.Ledger, 0) AS Ledger) A
CROSS APPLY (VALUES ('KORVEL_NOPAY', A.Pay), ('KORVEL_NOBOOKS', A.Pay + A.Billing), ('KORVEL_NOTIMECARDS', A.Edits),
    ('KORVEL_READER', A.Edits + A.Payroll + A.Payables + A.Ledger), ('KORVEL_NOPAYEDIT', P.IsPayrollEdit),
    ('KORVEL_NOPAYRUN', P.IsPayrollEdit + A.Payroll), ('KORVEL_NOPAYABLES', A.Payables), ('KORVEL_NOLEDGER', A.Ledger),
    ('KORVEL_NOPIN', P.IsInternetPasswordEdit), ('KORVEL_NOSSN', P.IsFullSSNVisible),
    ('KORVEL_KEEPER', P.IsHistoryEdit), ('KORVEL_NOBILLING', P.IsBillingEdit),
    ('KORVEL_NOAPPROVAL', P.IsPennonStatus)) R (Role, Rights)
WHERE P.Active = 1 AND P.IsAdministrator = 0
  AND (R.Rights = 0
    OR R.Role <> 'KORVEL_NOPAYEDIT' -- its other names would stay until the next login
      AND NOT EXISTS (SELECT * FROM dbo.SECURITY_GROUP_MEMBER G WHERE G.UserKey = P.User_ID))
SET @changes = dbo.Joined((
  SELECT ' ALTER ROLE ' + Role + ' ' + What + ' MEMBER ' + QUOTENAME(Member)
    + CASE WHEN Role = 'KORVEL_NOPAYEDIT' THEN ' ALTER USER ' + QUOTENAME(Member) + ' WITH DEFAULT_SCHEMA = '
        + CASE What WHEN 'ADD' THEN 'hiring' ELSE 'dbo' END ELSE '' END
  FROM (SELECT Role, Member, 'ADD' AS What FROM #meant EXCEPT SELECT Role, Member, 'ADD' FROM #now
        UNION ALL
        (SELECT Role, Member, 'DROP' FROM #now EXCEPT SELECT Role, Member, 'DROP' FROM #meant)) C
  FOR XML PATH('')))
IF @changes IS NOT NULL EXEC (@changes)
GO
