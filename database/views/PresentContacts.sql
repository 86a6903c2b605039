IF OBJECT_ID('dbo.PresentContacts', 'V') IS NOT NULL DROP VIEW dbo.PresentContacts
GO
-- Whom to write to at a customer: its contacts, without those who have left or work for another customer now.
CREATE VIEW dbo.PresentContacts AS
SELECT C.Contact_ID, D.Customer_ID, C.First_Name, C.Last_Name, C.InternetSMTPEmail
FROM dbo.ContactMaster C
JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
WHERE C.INACTIVE = 0
GO
