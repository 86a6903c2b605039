IF OBJECT_ID('dbo.AR_APPLY_APPROVE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_APPLY_APPROVE
GO
-- Applies cash that payments and credit memos had left over to open documents.
CREATE PROCEDURE dbo.AR_APPLY_APPROVE @batch int, @flag int = 0 AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @refused int
SELECT D.tax_group, A.applied_date AS document_date
INTO #pending
FROM dbo.AR_PENDING_APPLY A
JOIN dbo.AR_PENDING_APPLY_DETAIL X ON X.apply_id = A.apply_id
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey IN (A.document_id, X.applied_document_id)
WHERE A.batch_id = @batch
BEGIN TRANSACTION
EXEC @refused = dbo.AR_BATCH_TAKE @batch, 'AR-APPLY'
IF @refused = 0
BEGIN
  SELECT A.document_id, X.applied_document_id, SUM(X.Amount) AS Amount, MAX(A.applied_date) AS applied_date INTO #apply
  FROM dbo.AR_PENDING_APPLY A
  JOIN dbo.AR_PENDING_APPLY_DETAIL X ON X.apply_id = A.apply_id
  WHERE A.batch_id = @batch AND X.Amount > 0
  GROUP BY A.document_id, X.applied_document_id
  EXEC dbo.AR_TERMS_SHARE
  EXEC dbo.AR_APPLY_POST @batch
  EXEC dbo.AR_TERMS_DISCOUNT
  DELETE dbo.AR_PENDING_APPLY_DETAIL
  WHERE apply_id IN (SELECT apply_id FROM dbo.AR_PENDING_APPLY WHERE batch_id = @batch)
  DELETE dbo.AR_PENDING_APPLY WHERE batch_id = @batch
  EXEC dbo.CUSTOMER_PO_REFRESH @batch
  EXEC dbo.AR_SUMMARY_REFRESH NULL, @batch
END
COMMIT TRANSACTION
GO
