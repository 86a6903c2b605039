IF OBJECT_ID('dbo.AP_GRID_CHECK_CONFIRM', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GRID_CHECK_CONFIRM
GO
-- Payments that this connection has numbered, to confirm which were printed.
CREATE PROCEDURE dbo.AP_GRID_CHECK_CONFIRM @sort nvarchar(100) = '2' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT 1 AS [Select], N.check_number AS [Check Number], V.Vendor_Name AS Vendor, -D.Amount AS Amount,
  N.checkbook_id AS Checkbook_ID, N.document_id
INTO #rows
FROM dbo.AP_PENDING_CHECK_NUMBERS N
JOIN dbo.AP_PENDING_DOCUMENT D ON D.document_id = N.document_id
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
WHERE N.checkout_spid = @@SPID
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
