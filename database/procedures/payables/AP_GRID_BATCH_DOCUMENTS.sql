IF OBJECT_ID('dbo.AP_GRID_BATCH_DOCUMENTS', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_GRID_BATCH_DOCUMENTS
GO
-- Documents of an open payables batch.
CREATE PROCEDURE dbo.AP_GRID_BATCH_DOCUMENTS @sort nvarchar(100) = '1', @batch int = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.document_id AS [Document ID], T.Description AS Type, V.Vendor_Name AS Vendor, D.document_date AS Date,
  D.document_number AS Number, D.Description, D.due_date AS Due, D.Amount
INTO #rows
FROM dbo.AP_PENDING_DOCUMENT D
LEFT JOIN dbo.AP_DOCUMENT_TYPE T ON T.Code = D.document_type
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
WHERE D.batch_id = @batch
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
