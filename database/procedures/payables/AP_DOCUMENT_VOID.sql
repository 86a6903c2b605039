IF OBJECT_ID('dbo.AP_DOCUMENT_VOID', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_DOCUMENT_VOID
GO
-- Voids a vendor's invoice or memo of which nothing was paid. What it had imported can be imported again.
CREATE PROCEDURE dbo.AP_DOCUMENT_VOID @document int, @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @refusal nvarchar(200)
SELECT @refusal = CASE WHEN VoidDate IS NOT NULL THEN 'This document is void already.' WHEN document_type IN ('PYC', 'PYM') THEN 'A payment is voided in its checkbook.' WHEN Balance <> Amount THEN 'Something was paid for this document, so it can''t be voided.'
    WHEN EXISTS (SELECT * FROM dbo.AP_PENDING_APPLY WHERE applied_document_id = @document) THEN 'A payment of this document is waiting in a batch.' WHEN dbo.IsPeriodClosed(tax_group, @date, 'AP') = 1 THEN 'The payables of that period are closed.' ELSE '' END,
  @date = CASE WHEN document_date > @date THEN document_date ELSE @date END
FROM dbo.AP_DOCUMENT WHERE document_id = @document
IF ISNULL(@refusal, 'x') <> ''
BEGIN
  SET @refusal = ISNULL(@refusal, 'There is no such document.')
  RAISERROR ('%s', 16, 1, @refusal)
  RETURN
END
BEGIN TRANSACTION
UPDATE dbo.AP_DOCUMENT SET VoidDate = @date, Balance = 0 WHERE document_id = @document
SELECT 'AP' AS module, RTRIM(@document) AS source_key, @date AS post_date INTO #ledger_undo
EXEC dbo.GL_SUBLEDGER_UNDO
COMMIT TRANSACTION
GO
