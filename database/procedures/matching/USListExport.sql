IF OBJECT_ID('dbo.USListExport', 'P') IS NOT NULL DROP PROCEDURE dbo.USListExport
GO
-- A prospect list for letters: names and addresses.
CREATE PROCEDURE dbo.USListExport @list int AS
SET NOCOUNT ON
SELECT R.CustomerName AS Customer, R.DivisionName AS Division, T.Salutation, T.First_Name AS [First Name],
  T.Last_Name AS [Last Name], T.Title, dbo.Street(A.Address1, A.Address2) AS Address, A.City, A.StateCode AS State,
  A.PostalCode AS [Postal Code],
  dbo.FMTPHONE(R.Phone) AS Phone, T.InternetSMTPEmail AS Email
FROM dbo.USListResult R
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = R.DivisionKey
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = R.ContactKey
LEFT JOIN dbo.ContactAddress X ON X.Contact_ID = R.ContactKey
CROSS APPLY (SELECT X.Address1, X.Address2, X.City, X.StateCode, X.PostalCode
  WHERE X.Contact_ID IS NOT NULL
  UNION ALL
  SELECT D.Address1, D.Address2, D.City, D.StateCode, D.PostalCode
  WHERE X.Contact_ID IS NULL) A
WHERE R.USListKey = @list
ORDER BY R.CustomerName, R.ContactName
GO
