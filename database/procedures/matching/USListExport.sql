IF OBJECT_ID('dbo.USListExport', 'P') IS NOT NULL DROP PROCEDURE dbo.USListExport
GO
-- A prospect list for letters: names and addresses.
CREATE PROCEDURE dbo.USListExport @list int AS
SET NOCOUNT ON
SELECT R.CustomerName AS Customer, R.DivisionName AS Division, T.Salutation, T.First_Name AS [First Name],
  T.Last_Name AS [Last Name], T.Title, ISNULL(T.Address1, D.Address1) AS Address, ISNULL(T.City, D.City) AS City,
  ISNULL(T.StateCode, D.StateCode) AS State, ISNULL(T.PostalCode, D.PostalCode) AS [Postal Code],
  dbo.FMTPHONE(R.Phone) AS Phone, T.InternetSMTPEmail AS Email
FROM dbo.USListResult R
LEFT JOIN dbo.DivisionMaster D ON D.Division_ID = R.DivisionKey
LEFT JOIN dbo.ContactMaster T ON T.Contact_ID = R.ContactKey
WHERE R.USListKey = @list
ORDER BY R.CustomerName, R.ContactName
GO
