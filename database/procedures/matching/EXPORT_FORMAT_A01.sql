IF OBJECT_ID('dbo.EXPORT_FORMAT_A01', 'P') IS NOT NULL DROP PROCEDURE dbo.EXPORT_FORMAT_A01
GO
-- The addresses of an export, a line each, the headings first.
CREATE PROCEDURE dbo.EXPORT_FORMAT_A01 @export int AS
SET NOCOUNT ON
SELECT First_Name, Last_Name, Address1, Address2, City, StateCode, PostalCode, Phone, InternetSMTPEmail
FROM (SELECT 0 AS Place, 'First Name' AS First_Name, 'Last Name' AS Last_Name, 'Address' AS Address1,
  'Address 2' AS Address2, 'City' AS City, 'State' AS StateCode, 'Postal Code' AS PostalCode, 'Phone' AS Phone,
  'Email' AS InternetSMTPEmail
  UNION ALL SELECT P.MemberKey, RTRIM(ISNULL(P.First_Name, '')), RTRIM(ISNULL(P.Last_Name, '')),
    RTRIM(ISNULL(P.Address1, '')), RTRIM(ISNULL(P.Address2, '')), RTRIM(ISNULL(P.City, '')),
    RTRIM(ISNULL(P.StateCode, '')), RTRIM(ISNULL(P.PostalCode, '')), dbo.FMTPHONE(P.Phone),
    RTRIM(ISNULL(P.InternetSMTPEmail, ''))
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
      WHERE M.export_id = @export) P) L
ORDER BY Place
GO
