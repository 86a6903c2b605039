IF OBJECT_ID('dbo.AP_GRID_VENDOR_UNAPPLIED_DOCUMENTS', 'P') IS NOT NULL
  DROP PROCEDURE dbo.AP_GRID_VENDOR_UNAPPLIED_DOCUMENTS
GO
-- Payments and credits of a vendor that pay no document yet.
CREATE PROCEDURE dbo.AP_GRID_VENDOR_UNAPPLIED_DOCUMENTS @sort nvarchar(100) = '1', @vendor char(8) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.document_id AS [Document ID], T.Description AS Type, D.document_date AS Date, D.document_number AS Number,
  -D.Amount AS Amount, -D.Balance AS Unapplied, D.tax_group AS [Tax Group]
INTO #rows
FROM dbo.AP_DOCUMENT D
LEFT JOIN dbo.AP_DOCUMENT_TYPE T ON T.Code = D.document_type
WHERE D.Vendor_ID = @vendor AND D.Balance < 0 AND D.VoidDate IS NULL
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
