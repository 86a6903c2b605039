IF OBJECT_ID('dbo.AP_DOCUMENT_VOID', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_DOCUMENT_VOID
GO
-- Voids a vendor's invoice or memo of which nothing was paid. What it had imported can be imported again, and a credit
-- that was applied to it is free for another one.
CREATE PROCEDURE dbo.AP_DOCUMENT_VOID @document int, @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @batch int, @refusal nvarchar(200)
BEGIN TRANSACTION
SELECT @date = MAX(Day), @batch = MAX(batch_id)
FROM (SELECT @date AS Day, NULL AS batch_id
  UNION ALL
  SELECT document_date, NULL
  FROM dbo.AP_DOCUMENT WITH (UPDLOCK)
  WHERE document_id = @document
  UNION ALL
  SELECT Day, batch_id
  FROM dbo.DOCUMENT_USE('AP', @document)) U
SELECT A.document_id, M.document_id AS payer_id, SUM(A.Amount) AS Amount
INTO #credit
FROM dbo.AP_APPLY A
JOIN dbo.AP_DOCUMENT M ON M.document_id = A.from_document_id AND M.document_type = 'CRM'
WHERE A.applied_document_id = @document
GROUP BY A.document_id, M.document_id
HAVING SUM(A.Amount) <> 0 AND SUM(A.discount_amount) = 0
SELECT @refusal =
  CASE
    WHEN VoidDate IS NOT NULL THEN 'This document is already void.'
    WHEN document_type IN ('PYC', 'PYM') THEN 'To void a payment, use the checkbook register.'
    WHEN Balance <> Amount + ISNULL((SELECT SUM(Amount) FROM #credit), 0)
      THEN 'This document has payments applied and can''t be voided.'
    WHEN @batch > 0
      THEN 'Batch ' + CONVERT(nvarchar(10), @batch) + ' uses this document. Remove it from that batch first.'
    WHEN dbo.IsPeriodClosed(tax_group, @date, 'AP') = 1 THEN 'The payables period for this date is closed.'
    ELSE ''
  END
FROM dbo.AP_DOCUMENT
WHERE document_id = @document
IF ISNULL(@refusal, 'x') <> ''
BEGIN
  COMMIT TRANSACTION
  SET @refusal = ISNULL(@refusal, 'This document does not exist.')
  RAISERROR ('%s', 16, 1, @refusal)
  RETURN
END
INSERT INTO dbo.AP_APPLY (document_id, applied_date, applied_document_id, Amount, from_document_id)
SELECT document_id, @date, @document, -Amount, payer_id
FROM #credit
UPDATE D
SET Balance = D.Balance + C.Amount
FROM dbo.AP_DOCUMENT D
JOIN (SELECT payer_id, SUM(Amount) AS Amount FROM #credit GROUP BY payer_id) C ON C.payer_id = D.document_id
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
SELECT 'AP' AS module, D.BATCH_ID AS batch_id, RTRIM(C.payer_id) AS payer_key, RTRIM(@document) AS paid_key,
  @date AS post_date, SUM(C.Amount) AS Amount
INTO #settled
FROM #credit C
JOIN dbo.AP_DOCUMENT D ON D.document_id = C.payer_id
GROUP BY C.payer_id, D.BATCH_ID
EXEC dbo.GL_SUBLEDGER_SETTLE
UPDATE dbo.AP_DOCUMENT SET VoidDate = @date, Balance = 0 WHERE document_id = @document
SELECT 'AP' AS module, RTRIM(@document) AS source_key, @date AS post_date INTO #ledger_undo
EXEC dbo.GL_SUBLEDGER_UNDO
EXEC dbo.DOCUMENT_CHANGED 'AP', @document, 'Void'
COMMIT TRANSACTION
GO
