IF OBJECT_ID('dbo.AR_INVOICE_VOID', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_VOID
GO
-- Voids an invoice, or a memo of which nothing was paid. What a customer has paid for the invoice is cash of his payments
-- again.
CREATE PROCEDURE dbo.AR_INVOICE_VOID @document char(15) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @profile char(8), @customer char(8), @date datetime, @batch int, @refusal nvarchar(200),
  @isPaid bit, @refused int, @amount money
BEGIN TRANSACTION
SELECT @date = CONVERT(date, MAX(Day)), @batch = MAX(batch_id)
FROM (SELECT dbo.AgencyDay() AS Day, NULL AS batch_id
  UNION ALL
  SELECT DocumentDate, NULL
  FROM dbo.AR_DOCUMENT WITH (UPDLOCK)
  WHERE DocumentKey = @document
  UNION ALL
  SELECT Day, batch_id
  FROM dbo.DOCUMENT_USE('AR', @document)) U
SELECT @profile = D.BillingProfileKey, @customer = D.CustomerKey, @amount = D.Amount,
  @isPaid = CASE WHEN D.AmountBalance <> D.Amount AND D.DocumentKey LIKE 'IVC%' THEN 1 ELSE 0 END,
  @refusal =
    CASE
      WHEN D.VoidDate IS NOT NULL THEN 'This document is already void.'
      WHEN D.DocumentKey LIKE 'PMT%' THEN 'To void a payment, use the checkbook register.'
      WHEN D.AmountBalance <> D.Amount AND D.DocumentKey NOT LIKE 'IVC%'
        OR D.AmountBalance = D.Amount AND D.WriteOffAmount <> 0 AND D.IsWriteOffRecovered = 0
        THEN 'This document has payments or write-offs and can''t be voided.'
      WHEN @batch > 0
        THEN 'Batch ' + CONVERT(nvarchar(10), @batch) + ' uses this document. Remove it from that batch first.'
      WHEN dbo.IsPeriodClosed(D.tax_group, @date, 'AR') = 1 THEN 'The current receivables period is closed.'
    END
FROM dbo.AR_DOCUMENT D
WHERE D.DocumentKey = @document
IF @profile IS NULL SET @refusal = 'Document ' + RTRIM(@document) + ' does not exist.'
IF @refusal IS NOT NULL
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('%s', 16, 1, @refusal)
  RETURN
END
SELECT DocumentKey, SequenceKey, CONVERT(money, 0) AS Amount, @date AS Day INTO #line
FROM dbo.AR_INVOICE_DETAIL
WHERE DocumentKey = @document AND VoidDate IS NULL
IF @isPaid = 1
BEGIN
  EXEC @refused = dbo.AR_INVOICE_LINE_CHECK
  IF @refused = 1
  BEGIN
    COMMIT TRANSACTION
    RETURN
  END
  EXEC dbo.AR_INVOICE_VOID_LINES
  SELECT @date = MAX(Day) FROM #line
END
UPDATE dbo.AR_DOCUMENT SET VoidDate = @date, Amount = @amount, AmountBalance = 0, PaidDate = NULL
WHERE DocumentKey = @document
UPDATE dbo.AR_INVOICE_DETAIL SET VoidDate = @date WHERE DocumentKey = @document AND VoidDate IS NULL
UPDATE dbo.AR_INVOICE SET IsPrintNeeded = 0 WHERE DocumentKey = @document
IF @isPaid = 0 EXEC dbo.PLACEMENT_BILL_AGAIN
SELECT 'AR' AS module, @document AS source_key, @date AS post_date INTO #ledger_undo
EXEC dbo.GL_SUBLEDGER_UNDO
EXEC dbo.DOCUMENT_CHANGED 'AR', @document, 'Void'
EXEC dbo.CUSTOMER_PO_REFRESH NULL, @customer
EXEC dbo.AR_SUMMARY_REFRESH @profile
COMMIT TRANSACTION
GO
