IF OBJECT_ID('dbo.RP_AP003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AP003
GO
-- Documents of a payables batch with what they are for: categories, or the documents that a payment settles.
CREATE PROCEDURE dbo.RP_AP003 @batch int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.document_id, V.Vendor_Name AS Vendor, ISNULL(K.Description, D.document_type) AS Kind,
  D.document_number AS Number, D.document_date AS Date, D.due_date AS Due, D.Description, D.Amount AS DocumentAmount,
  X.Line, X.Amount
FROM dbo.AP_PENDING_DOCUMENT D
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
LEFT JOIN dbo.AP_DOCUMENT_TYPE K ON K.Code = D.document_type
LEFT JOIN (SELECT L.document_id, ISNULL(C.Description, 'Category ' + CONVERT(nvarchar(10), L.Category)) AS Line,
    L.Amount
  FROM dbo.AP_PENDING_DOCUMENT_DETAIL L
  LEFT JOIN dbo.GL_CHECKBOOK_CATEGORY C ON C.Code = L.Category
  UNION ALL
  SELECT ISNULL(A.from_document_id, A.document_id),
    'Pays ' + ISNULL(P.document_number, CONVERT(nvarchar(10), A.applied_document_id)), A.Amount
  FROM dbo.AP_PENDING_APPLY A
  LEFT JOIN dbo.AP_DOCUMENT P ON P.document_id = A.applied_document_id) X ON X.document_id = D.document_id
WHERE D.batch_id = @batch
ORDER BY V.Vendor_Name, D.document_date, D.document_id, X.Line
GO
