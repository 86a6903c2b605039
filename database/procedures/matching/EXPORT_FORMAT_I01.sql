IF OBJECT_ID('dbo.EXPORT_FORMAT_I01', 'P') IS NOT NULL DROP PROCEDURE dbo.EXPORT_FORMAT_I01
GO
-- The people to call of an export, a line each.
CREATE PROCEDURE dbo.EXPORT_FORMAT_I01 @export int AS
SET NOCOUNT ON
SELECT RTRIM(ISNULL(P.Last_Name, '')) AS Last_Name, RTRIM(ISNULL(P.First_Name, '')) AS First_Name,
  dbo.DigitsOnly(P.Phone) AS Phone, RTRIM(ISNULL(P.InternetSMTPEmail, '')) AS InternetSMTPEmail
FROM (SELECT M.MemberKey, E.First_Name, E.Last_Name, ISNULL(NULLIF(E.MobilePhone, ''), E.Phone) AS Phone, E.Address1,
  E.Address2, E.City, E.StateCode, E.PostalCode, E.InternetSMTPEmail
      FROM dbo.EXPORT_LIST_MEMBERSHIP M
      JOIN dbo.EmployeeMaster E ON E.Employee_ID = M.employee_id
      WHERE M.export_id = @export
      UNION ALL
      SELECT M.MemberKey, C.First_Name, C.Last_Name, C.Phone, D.Address1, D.Address2, D.City, D.StateCode, D.PostalCode,
        C.InternetSMTPEmail
      FROM dbo.EXPORT_LIST_MEMBERSHIP M
      JOIN dbo.ContactMaster C ON C.Contact_ID = M.contact_id
      LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
      WHERE M.export_id = @export) P
WHERE dbo.DigitsOnly(P.Phone) > ''
ORDER BY P.MemberKey
GO
