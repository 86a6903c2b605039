IF OBJECT_ID('dbo.AR_SETTINGS_VALIDATE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_SETTINGS_VALIDATE
GO
-- What billing profiles lack before their customers can be billed, a line each.
CREATE PROCEDURE dbo.AR_SETTINGS_VALIDATE AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 'Billing profile ' + P.BillingProfileKey + ' of ' + RTRIM(C.Customer_Name) + ' has no ' + V.Name + '.' AS Missing
FROM dbo.CustomerBillingProfile P
JOIN dbo.CustomerMaster C ON C.Customer_ID = P.CustomerKey
CROSS APPLY (VALUES ('tax group', P.PRTaxGroupKey), ('address', P.Address1),
    ('credit terms', P.CreditTerms)) V (Name, Value)
WHERE ISNULL(V.Value, '') = ''
ORDER BY Missing
GO
