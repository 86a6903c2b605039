IF OBJECT_ID('dbo.AP_PAYMENT_VOID', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_PAYMENT_VOID
GO
-- A payment to a vendor didn't arrive: its entry in the checkbook is void, and what it had paid is owed again. Answers
-- 1 when it refuses.
CREATE PROCEDURE dbo.AP_PAYMENT_VOID @document int, @date datetime AS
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
SELECT @refusal =
  CASE
    WHEN VoidDate IS NOT NULL THEN 'This payment is already void.'
    WHEN @batch > 0
      THEN 'Batch ' + CONVERT(nvarchar(10), @batch) + ' applies this payment. Remove it from that batch first.'
    WHEN dbo.IsPeriodClosed(tax_group, @date, 'AP') = 1 OR dbo.IsLedgerClosed('AP', @document, @date) = 1
      THEN 'The accounting period for this date is closed.'
    ELSE ''
  END
FROM dbo.AP_DOCUMENT
WHERE document_id = @document AND document_type IN ('PYC', 'PYM')
IF ISNULL(@refusal, 'x') <> ''
BEGIN
  COMMIT TRANSACTION
  SET @refusal = ISNULL(@refusal, 'This payment does not exist.')
  RAISERROR ('%s', 16, 1, @refusal)
  RETURN 1
END
SELECT applied_document_id, SUM(Amount) AS Amount, SUM(discount_amount) AS Discount
INTO #applied
FROM dbo.AP_APPLY
WHERE ISNULL(from_document_id, document_id) = @document
GROUP BY applied_document_id
HAVING SUM(Amount) <> 0 OR SUM(discount_amount) <> 0
INSERT INTO dbo.AP_APPLY (document_id, applied_date, applied_document_id, Amount, discount_amount)
SELECT @document, @date, applied_document_id, -Amount, -Discount
FROM #applied
UPDATE D SET Balance = D.Balance - A.Amount - A.Discount
FROM dbo.AP_DOCUMENT D
JOIN #applied A ON A.applied_document_id = D.document_id
UPDATE dbo.AP_DOCUMENT SET VoidDate = @date, Balance = 0 WHERE document_id = @document
UPDATE dbo.GL_CHECKBOOK_REGISTER SET IsVoid = 1, VoidDate = @date, VoidReconcileStatus = 'N'
WHERE AP_DOCUMENT_ID = @document AND IsVoid = 0
SELECT 'AP' AS module, RTRIM(@document) AS source_key, @date AS post_date INTO #ledger_undo
EXEC dbo.GL_SUBLEDGER_UNDO
EXEC dbo.DOCUMENT_CHANGED 'AP', @document, 'Void'
COMMIT TRANSACTION
RETURN 0
GO
