IF OBJECT_ID('dbo.AP_CREDITS_LEFT', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_CREDITS_LEFT
GO
-- Credits of vendors that could pay a part of these payables (keys with commas between them).
CREATE PROCEDURE dbo.AP_CREDITS_LEFT @documents nvarchar(max) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT V.Vendor_Name, SUM(U.Amount) AS Amount
FROM dbo.AP_DOCUMENT C
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = C.Vendor_ID
CROSS APPLY (SELECT ISNULL(SUM(Amount), 0) - C.Balance AS Amount -- without what open batches spend of it
  FROM dbo.AP_PENDING_APPLY
  WHERE from_document_id = C.document_id) U
WHERE C.Balance < 0 AND C.VoidDate IS NULL AND U.Amount > 0
  AND EXISTS (SELECT *
    FROM dbo.AP_DOCUMENT D
    CROSS APPLY dbo.MaySettle(C.document_id, D.document_id) M
    WHERE D.Vendor_ID = C.Vendor_ID AND D.tax_group = C.tax_group AND ISNULL(M.Most, 1) > 0
      AND CHARINDEX(',' + RTRIM(D.document_id) + ',', ',' + @documents + ',') > 0)
GROUP BY V.Vendor_ID, V.Vendor_Name
ORDER BY V.Vendor_Name
GO
