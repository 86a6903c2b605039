IF OBJECT_ID('dbo.RP_AP001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AP001
GO
-- What is owed to vendors on a day.
CREATE PROCEDURE dbo.RP_AP001 @asof datetime AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT V.Vendor_Name AS Vendor, RTRIM(D.Vendor_ID) AS VendorKey, D.document_date AS Date, D.due_date AS Due, D.document_number AS Number, D.Description, S.Sign * D.Amount AS Amount, S.Sign * D.Balance AS Balance, CASE WHEN D.on_hold = 1 THEN 'On hold' ELSE '' END AS Remark
FROM dbo.AP_DOCUMENT D
JOIN (SELECT 1 AS Sign UNION ALL SELECT -1) S ON S.Sign = CASE WHEN D.document_type IN ('CRM', 'PYC', 'PYM') THEN -1 ELSE 1 END
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
WHERE D.Balance <> 0 AND D.VoidDate IS NULL AND D.document_date <= @asof AND (D.branch_id IS NULL OR D.branch_id IN (SELECT BranchKey FROM dbo.RPT_BRANCH))
ORDER BY V.Vendor_Name, D.Vendor_ID, D.due_date, D.document_id
GO
