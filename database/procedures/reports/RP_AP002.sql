IF OBJECT_ID('dbo.RP_AP002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AP002
GO
-- Payments to vendors and what they paid for each company; what is left of one as well, so that the totals are what the
-- vendors got. One that is void is taken off on the day of its void. @vendor: one, or none for all.
CREATE PROCEDURE dbo.RP_AP002 @from datetime, @to datetime, @vendor char(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT V.Vendor_Name AS Vendor, RTRIM(D.Vendor_ID) AS VendorKey, E.Day AS Date, D.pay_checkbook AS Checkbook,
  COALESCE(CONVERT(nvarchar(25), NULLIF(D.pay_check_number, 0)), D.document_number, D.PAY_CREDIT_CARD) AS CheckNumber,
  E.Sign * ABS(D.Amount) AS Amount, A.Paid, A.Applied, C.Description AS Corporation
FROM dbo.AP_DOCUMENT D
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
CROSS APPLY (SELECT D.document_date AS Day, 1 AS Sign UNION ALL SELECT D.VoidDate, -1 WHERE D.VoidDate IS NOT NULL) E
CROSS APPLY (SELECT P.document_number AS Paid, -X.Amount AS Applied, 1 AS Place, P.tax_group
  FROM dbo.AP_APPLY X
  LEFT JOIN dbo.AP_DOCUMENT P ON P.document_id = X.applied_document_id
  WHERE ISNULL(X.from_document_id, X.document_id) = D.document_id AND D.VoidDate IS NULL
  UNION ALL
  SELECT 'not applied', -D.Balance, 2, D.tax_group
  WHERE D.Balance <> 0 AND D.VoidDate IS NULL
  UNION ALL
  SELECT 'void on ' + CONVERT(char(10), D.VoidDate, 101), E.Sign * ABS(D.Amount), 1, D.tax_group
  WHERE D.VoidDate IS NOT NULL) A
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = A.tax_group
LEFT JOIN dbo.GL_CORPORATION C ON C.Corporation = G.corporation
WHERE D.document_type IN ('PYC', 'PYM') AND E.Day >= @from AND E.Day < DATEADD(day, 1, @to)
  AND (ISNULL(@vendor, '') = '' OR D.Vendor_ID = @vendor)
  AND (D.branch_id IS NULL OR D.branch_id IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
ORDER BY C.Description, V.Vendor_Name, D.Vendor_ID, E.Day, D.document_id, A.Place, A.Paid
GO
