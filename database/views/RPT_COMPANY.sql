IF OBJECT_ID('dbo.RPT_COMPANY', 'V') IS NOT NULL DROP VIEW dbo.RPT_COMPANY
GO
-- Employing companies as they stand in a letterhead.
CREATE VIEW dbo.RPT_COMPANY AS
SELECT G.PRTaxGroupKey, G.CompanyName1 AS Company, G.FederalEIN, G.Client_Address AS CompanyAddress,
    (SELECT MIN(L.City + ', ' + L.StateCode) FROM dbo.CodeGeoLocation L WHERE L.PostalCode = G.Client_PostalCode) + ' ' + G.Client_PostalCode AS CompanyCityLine,
    dbo.FMTPHONE(G.Client_Phone) AS CompanyPhone
FROM dbo.PR_TAX_GROUP G
GO
