IF OBJECT_ID('dbo.AR_PAYMENT_VOID', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_PAYMENT_VOID
GO
-- A deposited payment bounced: its entry in the checkbook is void, and what it had paid is open again. Answers 1 when
-- it refuses.
CREATE PROCEDURE dbo.AR_PAYMENT_VOID @document char(15), @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @profile char(8), @register int, @batch int, @refusal nvarchar(200)
BEGIN TRANSACTION
SELECT @date = MAX(Day), @batch = MAX(batch_id)
FROM (SELECT @date AS Day, NULL AS batch_id
  UNION ALL
  SELECT DocumentDate, NULL
  FROM dbo.AR_DOCUMENT WITH (UPDLOCK)
  WHERE DocumentKey = @document
  UNION ALL
  SELECT Day, batch_id
  FROM dbo.DOCUMENT_USE('AR', @document)) U
SELECT @profile = D.BillingProfileKey, @register = P.checkbook_register_id,
  @refusal =
    CASE
      WHEN D.VoidDate IS NOT NULL THEN 'This payment is already void.'
      WHEN P.checkbook_register_id IS NULL THEN 'This payment has not been deposited yet.'
      WHEN @batch > 0
        THEN 'Batch ' + CONVERT(nvarchar(10), @batch) + ' applies this payment. Remove it from that batch first.'
      WHEN dbo.IsPeriodClosed(P.tax_group, @date, 'AR') = 1 OR dbo.IsLedgerClosed('AR', @document, @date) = 1
        THEN 'The accounting period for this date is closed.'
    END
FROM dbo.AR_PAYMENT P
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = P.document_id
WHERE P.document_id = @document
IF @profile IS NULL SET @refusal = 'This payment does not exist.'
IF @refusal IS NOT NULL
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('%s', 16, 1, @refusal)
  RETURN 1
END
UPDATE dbo.GL_CHECKBOOK_REGISTER SET IsVoid = 1, VoidDate = @date, VoidReconcileStatus = 'N'
WHERE RegisterKey = @register
SELECT A.document_id, X.applied_document_id, -SUM(X.Amount) AS Amount, @date AS applied_date
INTO #apply
FROM dbo.AR_APPLY A
JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
WHERE A.document_id = @document
GROUP BY A.document_id, X.applied_document_id
HAVING SUM(X.Amount) <> 0
EXEC dbo.AR_APPLY_POST NULL
EXEC dbo.AR_TERMS_DISCOUNT
UPDATE dbo.AR_DOCUMENT SET VoidDate = @date, AmountBalance = 0 WHERE DocumentKey = @document
SELECT 'AR' AS module, @document AS source_key, @date AS post_date INTO #ledger_undo
EXEC dbo.GL_SUBLEDGER_UNDO
EXEC dbo.DOCUMENT_CHANGED 'AR', @document, 'Void'
EXEC dbo.AR_SUMMARY_REFRESH @payment = @document
COMMIT TRANSACTION
RETURN 0
GO
