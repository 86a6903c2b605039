IF OBJECT_ID('dbo.RP_APCHECK', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_APCHECK
GO
-- Vendors' checks (@mode 1) or bank transfers (2) that this process has numbered.
CREATE PROCEDURE dbo.RP_APCHECK @process int, @mode int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT N.document_id, N.check_number AS CheckNumber, N.checkbook_id AS CheckbookKey, D.document_date AS CheckDate,
  ABS(D.Amount) AS Amount, V.Vendor_Name AS Vendor, RTRIM(V.Vendor_ID) AS VendorKey, V.AccountNumber AS OurAccount,
    ISNULL(NULLIF(V.Address1, '') + CHAR(10), '') + ISNULL(NULLIF(V.Address2, '') + CHAR(10),
    '') + ISNULL(V.city + ', ', '') + ISNULL(V.statecode + ' ', '') + ISNULL(V.postalcode, '') AS AddressLines,
    D.Description AS Memo, G.Company, G.CompanyAddress, G.CompanyCityLine, B.Bank_Name, RTRIM(K.BankRTN) AS BankRTN,
    RTRIM(K.DD_AccountNumber) AS Account
FROM dbo.AP_PENDING_CHECK_NUMBERS N
JOIN dbo.AP_PENDING_DOCUMENT D ON D.document_id = N.document_id
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
LEFT JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = N.checkbook_id
LEFT JOIN dbo.BankMaster B ON B.Bank_RTN = K.BankRTN
LEFT JOIN dbo.RPT_COMPANY G ON G.PRTaxGroupKey = D.TAX_GROUP
WHERE N.checkout_spid = @process
ORDER BY N.check_number
GO
