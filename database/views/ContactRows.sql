IF OBJECT_ID('dbo.ContactRows', 'V') IS NOT NULL DROP VIEW dbo.ContactRows
GO
-- Contacts as the lists of customers and divisions show them.
CREATE VIEW dbo.ContactRows AS
SELECT RTRIM(C.Last_Name) + ', ' + RTRIM(C.First_Name) AS Name, C.Title, D.Division_Name AS Division, C.Phone,
  C.Phone_Extension AS Extension, C.MobilePhone AS [Mobile Phone], C.InternetSMTPEmail AS Email,
  CONVERT(int, C.IsPrimaryContact) AS [Primary], C.Contact_ID AS [Contact ID], D.Customer_ID AS [Customer ID],
  D.Division_ID AS [Division ID], CONVERT(int, C.INACTIVE) AS Inactive
FROM dbo.ContactMaster C
JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
GO
