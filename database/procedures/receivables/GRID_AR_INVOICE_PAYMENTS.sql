IF OBJECT_ID('dbo.GRID_AR_INVOICE_PAYMENTS', 'P') IS NOT NULL DROP PROCEDURE dbo.GRID_AR_INVOICE_PAYMENTS
GO
-- What was paid or credited for an invoice; of a payment or a credit memo what it was used for.
CREATE PROCEDURE dbo.GRID_AR_INVOICE_PAYMENTS @sort nvarchar(100) = '1', @document char(15) = NULL AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT A.applied_date AS Date, D.DocumentKey AS Document,
  CASE LEFT(D.DocumentKey, 3)
    WHEN 'PMT' THEN 'Payment'
    WHEN 'CRM' THEN 'Credit memo'
    WHEN 'DRM' THEN 'Debit memo'
    WHEN 'FIN' THEN 'Finance charge'
    ELSE 'Invoice'
  END AS Kind,
  P.Check_Number AS [Check Number], D.Reference, X.Amount, A.BATCHKEY AS Batch, X.ApplyDetailKey AS [Apply Key]
INTO #rows
FROM dbo.AR_APPLY_DETAIL X
JOIN dbo.AR_APPLY A ON A.DetailKey = X.apply_id
JOIN dbo.AR_DOCUMENT D
  ON D.DocumentKey = CASE @document WHEN A.document_id THEN X.applied_document_id ELSE A.document_id END
LEFT JOIN dbo.AR_PAYMENT P ON P.document_id = A.document_id
WHERE @document IN (X.applied_document_id, A.document_id)
SET @sort = dbo.GridOrder(@sort)
EXEC ('SELECT * FROM #rows' + @sort)
GO
