IF OBJECT_ID('dbo.RP_APCHECK', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_APCHECK
GO
-- Vendors' checks (@mode 1) or bank transfers (2) that this process has numbered. A check goes to the address that was
-- chosen for what it pays; where that has several, to the vendor's own.
CREATE PROCEDURE dbo.RP_APCHECK @process int, @mode int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT N.document_id, N.check_number AS CheckNumber, N.checkbook_id AS CheckbookKey, D.document_date AS CheckDate,
  ABS(D.Amount) AS Amount, V.Vendor_Name AS Vendor, RTRIM(V.Vendor_ID) AS VendorKey, V.AccountNumber AS OurAccount,
  dbo.AddressLines(A.Address1, A.Address2, A.City, A.StateCode, A.PostalCode, A.Country) AS AddressLines,
  CASE WHEN V.AccountNumber > '' THEN 'Our account with you: ' + V.AccountNumber ELSE D.Description END AS Memo,
  G.Company, G.CompanyAddress, G.CompanyCityLine, B.Bank_Name, RTRIM(K.BankRTN) AS BankRTN,
  RTRIM(K.DD_AccountNumber) AS Account
FROM dbo.AP_PENDING_CHECK_NUMBERS N
JOIN dbo.AP_PENDING_DOCUMENT D ON D.document_id = N.document_id
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
OUTER APPLY (SELECT CASE COUNT(DISTINCT ISNULL(P.address_id, 0)) WHEN 1 THEN MIN(P.address_id) END AS address_id
  FROM dbo.AP_PENDING_APPLY X
  JOIN dbo.AP_DOCUMENT P ON P.document_id = X.applied_document_id
  WHERE X.document_id = D.document_id) C
OUTER APPLY (SELECT TOP 1 *
  FROM (SELECT 1 AS Place, L.Address1, L.Address2, G.City, G.StateCode, G.PostalCode, G.Country
    FROM dbo.Address L
    LEFT JOIN dbo.CodeGeoLocation G ON G.GeoLocationKey = L.GeoLocationKey
    WHERE L.address_id = ISNULL(C.address_id, D.address_id)
    UNION ALL
    SELECT 2, V.Address1, V.Address2, V.City, V.StateCode, V.PostalCode, V.Country) F
  ORDER BY Place) A
LEFT JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = N.checkbook_id
LEFT JOIN dbo.BankMaster B ON B.Bank_RTN = K.BankRTN
LEFT JOIN dbo.RPT_COMPANY G ON G.PRTaxGroupKey = D.TAX_GROUP
WHERE N.checkout_spid = @process
ORDER BY N.check_number
GO
