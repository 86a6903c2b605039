IF OBJECT_ID('dbo.ExportRows', 'V') IS NOT NULL DROP VIEW dbo.ExportRows
GO
-- The people on exported lists, employees and contacts, for the files of all formats.
CREATE VIEW dbo.ExportRows AS
SELECT M.export_id, M.MemberKey, RTRIM(ISNULL(P.First_Name, '')) AS First_Name,
  RTRIM(ISNULL(P.Last_Name, '')) AS Last_Name, P.Phone, RTRIM(ISNULL(P.Address1, '')) AS Address1,
  RTRIM(ISNULL(P.Address2, '')) AS Address2, RTRIM(ISNULL(P.City, '')) AS City,
  RTRIM(ISNULL(P.StateCode, '')) AS StateCode, RTRIM(ISNULL(P.PostalCode, '')) AS PostalCode,
  RTRIM(ISNULL(P.InternetSMTPEmail, '')) AS InternetSMTPEmail
FROM dbo.EXPORT_LIST_MEMBERSHIP M
CROSS APPLY (SELECT E.First_Name, E.Last_Name, ISNULL(NULLIF(E.MobilePhone, ''), E.Phone) AS Phone, E.Address1,
    E.Address2, E.City, E.StateCode, E.PostalCode, E.InternetSMTPEmail
  FROM dbo.EmployeeMaster E
  WHERE E.Employee_ID = M.employee_id
  UNION ALL
  SELECT C.First_Name, C.Last_Name, C.Phone, D.Address1, D.Address2, D.City, D.StateCode, D.PostalCode,
    C.InternetSMTPEmail
  FROM dbo.ContactMaster C
  LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
  WHERE C.Contact_ID = M.contact_id) P
GO
