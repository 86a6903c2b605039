IF OBJECT_ID('dbo.AP_GRID_LOOKUP_VENDOR_UNAPPLIED', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GRID_LOOKUP_VENDOR_UNAPPLIED
GO
-- Vendors with payments or credits that pay no document yet.
CREATE PROCEDURE dbo.AP_GRID_LOOKUP_VENDOR_UNAPPLIED @sort nvarchar(100) = '1' AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT V.Vendor_Name AS [Vendor Name], -SUM(D.Balance) AS Unapplied, V.Vendor_ID AS [Vendor ID] INTO #rows
FROM dbo.AP_DOCUMENT D
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
WHERE D.Balance < 0 AND D.VoidDate IS NULL GROUP BY V.Vendor_Name, V.Vendor_ID
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
