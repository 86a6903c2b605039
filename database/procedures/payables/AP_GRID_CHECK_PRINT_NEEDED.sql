IF OBJECT_ID('dbo.AP_GRID_CHECK_PRINT_NEEDED', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GRID_CHECK_PRINT_NEEDED
GO
-- Approved payables batches with payments that have no number yet: CHECKS on paper, ACH by bank file.
CREATE PROCEDURE dbo.AP_GRID_CHECK_PRINT_NEEDED @sort nvarchar(100) = '2', @kind nvarchar(10) = 'CHECKS' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 0 AS [Select], D.batch_id AS [Batch ID], D.TAX_GROUP AS [Tax Group], MAX(B.Comment) AS Comment,
  COUNT(*) AS Payments, -SUM(D.Amount) AS Amount
INTO #rows
FROM dbo.AP_PENDING_DOCUMENT D
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID AND V.on_hold = 0
JOIN dbo.Batch B ON B.BatchKey = D.batch_id AND B.Status = 'A'
WHERE D.document_type = 'PYC' AND ISNULL(D.pay_check_number, 0) = 0
  AND CASE WHEN V.ACH_Activated = 1 AND V.ACH_Prenote = 0 THEN 1 ELSE 0 END = CASE @kind WHEN 'ACH' THEN 1 ELSE 0 END
GROUP BY D.batch_id, D.TAX_GROUP
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
