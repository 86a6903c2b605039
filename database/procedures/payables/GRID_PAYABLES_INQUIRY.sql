IF OBJECT_ID('dbo.GRID_PAYABLES_INQUIRY', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_PAYABLES_INQUIRY
GO
-- All payables documents of a vendor. Details are the lines of a document and what was paid with it or for it.
CREATE PROCEDURE dbo.GRID_PAYABLES_INQUIRY @sort nvarchar(100) = '3 DESC', @vendor char(8) = NULL,
  @company nvarchar(15) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.document_id AS [Document ID], T.Description AS [Document Type], D.document_date AS Date,
  D.document_number AS Number, D.Description, D.due_date AS Due, D.Amount, D.Balance, D.pay_check_number AS [Check],
  D.VoidDate AS [Void Date], N.Lines + A.Lines AS [Details Count], N.Imported
INTO #rows
FROM dbo.AP_DOCUMENT D
LEFT JOIN dbo.AP_DOCUMENT_TYPE T ON T.Code = D.document_type
CROSS APPLY (SELECT COUNT(*) AS Lines, COUNT(TimecardDetailKey) + COUNT(pr_deduction_item_id) AS Imported
  FROM dbo.AP_DOCUMENT_DETAIL X WHERE X.document_id = D.document_id) N
CROSS APPLY (SELECT COUNT(*) AS Lines FROM dbo.AP_APPLY X
  WHERE X.document_id = D.document_id OR X.from_document_id = D.document_id OR X.applied_document_id = D.document_id) A
WHERE D.Vendor_ID = @vendor AND (ISNULL(@company, '(ALL)') = '(ALL)' OR D.tax_group = @company)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
