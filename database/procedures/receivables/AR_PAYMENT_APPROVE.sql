IF OBJECT_ID('dbo.AR_PAYMENT_APPROVE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_PAYMENT_APPROVE
GO
-- Books the payments of a batch and what they pay. What is more than an invoice still owes stays cash of the payment.
-- They wait for their deposit in the checkbook.
CREATE PROCEDURE dbo.AR_PAYMENT_APPROVE @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @refused int
SELECT B.PRTaxGroupKey AS tax_group, P.document_date
INTO #pending
FROM dbo.AR_PENDING_PAYMENT P
JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id
WHERE P.batch_id = @batch
UNION
SELECT D.tax_group, P.document_date
FROM dbo.AR_PENDING_PAYMENT P
JOIN dbo.AR_PENDING_PAYMENT_APPLY A ON A.document_id = P.document_id AND A.Amount > 0
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.applied_document_id
WHERE P.batch_id = @batch
BEGIN TRANSACTION
EXEC @refused = dbo.AR_BATCH_TAKE @batch, 'AR-PAYMENT'
IF @refused = 0
BEGIN
  INSERT INTO dbo.AR_DOCUMENT (DocumentKey, BillingProfileKey, CustomerKey, tax_group, BatchKey, DocumentDate, DueDate,
    Reference, Amount, AmountBalance)
  SELECT P.document_id, P.primary_billing_id, B.CustomerKey, B.PRTaxGroupKey, @batch, P.document_date,
    P.document_date, P.Reference,
    P.Amount, P.Amount
  FROM dbo.AR_PENDING_PAYMENT P
  JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id
  WHERE P.batch_id = @batch
  INSERT INTO dbo.AR_PAYMENT (document_id, BATCH_ID, type, primary_billing_id, tax_group, document_date, Amount,
    PAYMENT_METHOD, Check_Number, Reference, Checkbook, create_user, amount_transfer, Account, Corporation, Department,
    Reason_ID, reserve_id)
  SELECT P.document_id, @batch,
    CASE WHEN EXISTS (SELECT * FROM dbo.IMPORT_LOCKBOX L WHERE L.batch_id = @batch) THEN 'D' ELSE P.type END,
    P.primary_billing_id, B.PRTaxGroupKey, P.document_date, P.Amount, P.PAYMENT_METHOD, P.Check_Number,
    P.Reference, P.Checkbook, UPPER(SUBSTRING(T.CreateUser, CHARINDEX('\', T.CreateUser) + 1, 36)),
    ISNULL(P.amount_transfer, 0), P.Account, P.Corporation, P.Department, P.Reason_ID, P.reserve_id
  FROM dbo.AR_PENDING_PAYMENT P
  JOIN dbo.Batch T ON T.BatchKey = P.batch_id -- who entered them, not who approves; a login may name its domain
  JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id
  WHERE P.batch_id = @batch
  IF (SELECT COUNT(*) FROM dbo.AR_PENDING_PAYMENT WHERE batch_id = @batch)
    <> (SELECT COUNT(*) FROM dbo.AR_PAYMENT P
      JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = P.Checkbook
      WHERE P.BATCH_ID = @batch)
    THROW 50000, 'The billing profile or checkbook of a payment in this batch no longer exists.', 1

  -- They wait with the branch of the checkbook, or with the customer's if the checkbook is another company's.
  SELECT P.document_id,
    CASE dbo.CheckbookCompany(P.Checkbook) WHEN P.tax_group THEN K.BranchKey ELSE B.ProfitCenterKey END AS branch_id
  INTO #waiting
  FROM dbo.AR_PAYMENT P
  JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = P.Checkbook
  JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id
  WHERE P.BATCH_ID = @batch
  SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
  INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting,
    credit_posting, Amount, debit_account, debit_subaccount)
  SELECT 'AR', @batch, P.document_id, P.tax_group, W.branch_id, P.document_date, 'AR-UNDEPOSITED', X.posting_id,
    X.Amount, K.undeposited_account, K.undeposited_subaccount
  FROM dbo.AR_PAYMENT P
  JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = P.Checkbook
  JOIN #waiting W ON W.document_id = P.document_id
  CROSS APPLY (SELECT 'AR-RECEIVABLE' AS posting_id, P.Amount UNION ALL SELECT 'GL-CORP-TO-CORP', P.amount_transfer) X
  WHERE P.BATCH_ID = @batch
  -- What is transferred may belong to another company.
  INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting,
    credit_posting, Amount, credit_account, corporation, department)
  SELECT 'AR', @batch, P.document_id, P.tax_group, W.branch_id, P.document_date, 'GL-CORP-TO-CORP', 'GL-OVER-PAYMENT',
    P.amount_transfer, P.Account, P.Corporation, P.Department
  FROM dbo.AR_PAYMENT P
  JOIN #waiting W ON W.document_id = P.document_id
  WHERE P.BATCH_ID = @batch
  EXEC dbo.GL_SUBLEDGER_ADD
  DROP TABLE #ledger_event

  SELECT A.document_id, A.applied_document_id, A.Amount, P.document_date AS applied_date INTO #apply
  FROM dbo.AR_PENDING_PAYMENT_APPLY A
  JOIN dbo.AR_PENDING_PAYMENT P ON P.document_id = A.document_id
  WHERE P.batch_id = @batch AND A.Amount > 0
  EXEC dbo.AR_TERMS_SHARE
  EXEC dbo.AR_APPLY_POST @batch
  EXEC dbo.AR_TERMS_DISCOUNT
  DELETE dbo.AR_PENDING_PAYMENT_APPLY
  WHERE document_id IN (SELECT document_id FROM dbo.AR_PENDING_PAYMENT WHERE batch_id = @batch)
  DELETE dbo.AR_PENDING_PAYMENT WHERE batch_id = @batch
  DELETE dbo.IMPORT_LOCKBOX WHERE batch_id = @batch
  EXEC dbo.AR_SUMMARY_REFRESH NULL, @batch
END
COMMIT TRANSACTION
GO
