IF OBJECT_ID('dbo.RP_AP002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AP002
GO
-- Payments to vendors and what they paid. @vendor: one, or none for all.
CREATE PROCEDURE dbo.RP_AP002 @from datetime, @to datetime, @vendor char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT V.Vendor_Name AS Vendor, RTRIM(D.Vendor_ID) AS VendorKey, D.document_date AS Date, D.pay_checkbook AS Checkbook,
  D.pay_check_number AS CheckNumber, ABS(D.Amount) AS Amount, P.document_number AS Paid, -A.Amount AS Applied
FROM dbo.AP_DOCUMENT D
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
LEFT JOIN dbo.AP_APPLY A ON ISNULL(A.from_document_id, A.document_id) = D.document_id
LEFT JOIN dbo.AP_DOCUMENT P ON P.document_id = A.applied_document_id
WHERE D.document_type IN ('PYC', 'PYM') AND D.VoidDate IS NULL AND D.document_date >= @from
  AND D.document_date < DATEADD(day, 1, @to) AND (ISNULL(@vendor, '') = '' OR D.Vendor_ID = @vendor)
  AND (D.branch_id IS NULL OR D.branch_id IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
ORDER BY V.Vendor_Name, D.Vendor_ID, D.document_date, D.document_id, P.document_number
GO
