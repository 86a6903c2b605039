IF OBJECT_ID('dbo.V_INVOICE_EMAIL_CANDIDATES', 'V') IS NOT NULL DROP VIEW dbo.V_INVOICE_EMAIL_CANDIDATES
GO
-- E-mail addresses known at a customer.
CREATE VIEW dbo.V_INVOICE_EMAIL_CANDIDATES AS
SELECT InternetSMTPEmail, Customer_ID AS CUSTOMER_ID
FROM dbo.CustomerMaster
WHERE InternetSMTPEmail > ''
UNION
SELECT InternetSMTPEmail, Customer_ID
FROM dbo.DivisionMaster
WHERE InternetSMTPEmail > ''
UNION
SELECT C.InternetSMTPEmail, D.Customer_ID
FROM dbo.ContactMaster C
JOIN dbo.DivisionMaster D ON D.Division_ID = C.Division_ID
WHERE C.InternetSMTPEmail > ''
UNION
SELECT InternetSMTPEmail, CustomerKey
FROM dbo.CustomerBillingProfile
WHERE InternetSMTPEmail > ''
GO
