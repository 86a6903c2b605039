IF OBJECT_ID('dbo.AP_DOCUMENT_VOID', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_DOCUMENT_VOID
GO
-- Voids a vendor's invoice or memo of which nothing was paid. What it had imported can be imported again.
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
SELECT @refusal =
  CASE
    WHEN VoidDate IS NOT NULL THEN 'This document is already void.'
    WHEN document_type IN ('PYC', 'PYM') THEN 'To void a payment, use the checkbook register.'
    WHEN Balance <> Amount THEN 'This document has payments applied and can''t be voided.'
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
UPDATE dbo.AP_DOCUMENT SET VoidDate = @date, Balance = 0 WHERE document_id = @document
SELECT 'AP' AS module, RTRIM(@document) AS source_key, @date AS post_date INTO #ledger_undo
EXEC dbo.GL_SUBLEDGER_UNDO
EXEC dbo.DOCUMENT_CHANGED 'AP', @document, 'Void'
COMMIT TRANSACTION
GO
