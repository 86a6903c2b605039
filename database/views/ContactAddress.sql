IF OBJECT_ID('dbo.ContactAddress', 'V') IS NOT NULL DROP VIEW dbo.ContactAddress
GO
-- Where mail reaches a contact: at an address of her own, else at her division's.
CREATE VIEW dbo.ContactAddress AS
SELECT C.Contact_ID, A.Address1, A.Address2, A.City, A.StateCode, A.PostalCode, A.Country
FROM dbo.ContactMaster C
CROSS APPLY (SELECT C.Address1, C.Address2, C.City, C.StateCode, C.PostalCode, C.Country
  WHERE C.Address1 > ''
  UNION ALL
  SELECT D.Address1, D.Address2, D.City, D.StateCode, D.PostalCode, D.Country
  FROM dbo.DivisionMaster D
  WHERE D.Division_ID = C.Division_ID AND ISNULL(C.Address1, '') = '') A
GO
