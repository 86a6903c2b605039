IF OBJECT_ID('dbo.AR_INVOICE_APPROVE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_APPROVE
GO
-- Makes receivables of the invoices of a batch: they wait for printing, the ledger knows them, and their timecards are
-- finished. The lines of a timecard that named an open invoice go onto that one.
CREATE PROCEDURE dbo.AR_INVOICE_APPROVE @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @print int, @date datetime
SELECT @date = MAX(DocumentDate) FROM dbo.AR_INVOICE WHERE BATCHKEY = @batch
IF EXISTS (SELECT PRTaxGroupKey FROM dbo.AR_INVOICE WHERE BATCHKEY = @batch GROUP BY PRTaxGroupKey
  HAVING dbo.IsPeriodClosed(PRTaxGroupKey, @date, 'AR') = 1)
BEGIN
  RAISERROR
    ('The receivables period for this date is closed. Reject the invoices and build them again with another date.', 16,
    1)
  RETURN
END
BEGIN TRANSACTION
UPDATE dbo.Batch SET Status = 'C', ApprovedUser = dbo.CurrentUserKey(), ApprovedDateTime = GETDATE()
WHERE BatchKey = @batch AND Type = 'INVOICE-BUILD' AND Status = 'O'
IF @@ROWCOUNT = 0
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('These invoices have since been approved or rejected.', 16, 1)
  RETURN
END
UPDATE T SET IsInvoicePosted = 1
FROM dbo.AIM_Timecard T
JOIN dbo.AIM_Batch B ON B.BatchKey = T.BatchKey
WHERE B.InvoiceBatchKey = @batch

SELECT I.DocumentKey, MAX(R.DocumentKey) AS TargetKey INTO #joined
FROM dbo.AR_INVOICE I
JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = I.DocumentKey
JOIN dbo.AIM_TimecardDetail D ON D.TimecardDetailKey = L.TimecardDetailKey
JOIN dbo.AIM_Timecard T ON T.TimecardKey = D.TimecardKey
JOIN dbo.AR_DOCUMENT R WITH (UPDLOCK) ON R.DocumentKey = T.DocumentKey
WHERE I.BATCHKEY = @batch AND R.DocumentKey LIKE 'IVC%'
  AND R.BillingProfileKey = I.BillingProfileKey AND R.tax_group = I.PRTaxGroupKey AND R.VoidDate IS NULL
  AND R.AmountBalance > 0 AND R.WriteOffAmount = 0
GROUP BY I.DocumentKey
-- Hours that are taken back lower an invoice as far as it is open; more is a credit.
DELETE J
FROM #joined J
JOIN dbo.AR_INVOICE I ON I.DocumentKey = J.DocumentKey AND I.Amount < 0
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = J.TargetKey
WHERE R.AmountBalance + (SELECT SUM(N.Amount)
    FROM #joined X
    JOIN dbo.AR_INVOICE N ON N.DocumentKey = X.DocumentKey
    WHERE X.TargetKey = J.TargetKey AND N.Amount < 0) < 0
UPDATE L
SET DocumentKey = J.TargetKey,
  SequenceKey = L.SequenceKey + 100000 * J.Place + (SELECT MAX(SequenceKey) FROM dbo.AR_INVOICE_DETAIL X
    WHERE X.DocumentKey = J.TargetKey)
FROM dbo.AR_INVOICE_DETAIL L
JOIN (SELECT DocumentKey, TargetKey, ROW_NUMBER() OVER (PARTITION BY TargetKey ORDER BY DocumentKey) - 1 AS Place
  FROM #joined) J ON J.DocumentKey = L.DocumentKey
DELETE dbo.AR_INVOICE WHERE DocumentKey IN (SELECT DocumentKey FROM #joined)
-- With several purchase orders each line tells its own.
UPDATE L
SET PurchaseOrder = I.PurchaseOrder
FROM dbo.AR_INVOICE_DETAIL L
JOIN dbo.AR_INVOICE I ON I.DocumentKey = L.DocumentKey
WHERE L.PurchaseOrder IS NULL AND I.DocumentKey IN (SELECT TargetKey FROM #joined)
UPDATE I
SET PurchaseOrder = NULL
FROM dbo.AR_INVOICE I
WHERE DocumentKey IN (SELECT TargetKey FROM #joined)
  AND EXISTS (SELECT * FROM dbo.AR_INVOICE_DETAIL L
    WHERE L.DocumentKey = I.DocumentKey AND L.VoidDate IS NULL AND L.PurchaseOrder <> ISNULL(I.PurchaseOrder, ''))

INSERT INTO dbo.AR_DOCUMENT (DocumentKey, BillingProfileKey, CustomerKey, tax_group, BatchKey, DocumentDate, DueDate,
  Amount, AmountBalance, PaidDate)
SELECT DocumentKey, BillingProfileKey, CustomerKey, PRTaxGroupKey, @batch, DocumentDate, DueDate,
  ABS(Amount), ABS(Amount),
  CASE Amount WHEN 0 THEN DocumentDate END
FROM dbo.AR_INVOICE
WHERE BATCHKEY = @batch
SELECT DocumentKey, CONVERT(datetime, NULL) AS Day INTO #invoiced FROM dbo.AR_INVOICE WHERE BATCHKEY = @batch
EXEC dbo.AR_LEDGER_ADD
EXEC dbo.TAKE_NUMBERS 'INVOICE_PRINT', 1, @print OUTPUT
UPDATE dbo.AR_INVOICE SET IsPrintNeeded = @print
WHERE BATCHKEY = @batch OR DocumentKey IN (SELECT TargetKey FROM #joined)

UPDATE T SET DocumentKey = X.DocumentKey
FROM dbo.AIM_Timecard T
JOIN (SELECT D.TimecardKey, MAX(L.DocumentKey) AS DocumentKey FROM dbo.AR_INVOICE_DETAIL L
  JOIN dbo.AIM_TimecardDetail D ON D.TimecardDetailKey = L.TimecardDetailKey WHERE L.BatchKey = @batch
  GROUP BY D.TimecardKey) X ON X.TimecardKey = T.TimecardKey
UPDATE dbo.AIM_Batch SET BillingStatus = '700', ApprovedForBillingSPID = NULL
WHERE InvoiceBatchKey = @batch AND BillingStatus = '600'
UPDATE C
SET InvoicePrintDate = @date
FROM dbo.OrderCareer C
JOIN dbo.AR_INVOICE_DETAIL L ON L.OrderKey = C.Order_ID AND L.EmployeeKey = C.Employee_ID AND L.AssignmentKey IS NULL
WHERE L.BatchKey = @batch
DELETE #invoiced
INSERT INTO #invoiced (DocumentKey, Day)
SELECT J.TargetKey,
  (SELECT MAX(Day)
    FROM (SELECT @date AS Day UNION ALL
      SELECT post_date
      FROM dbo.GL_SUBLEDGER
      WHERE module = 'AR' AND source_key = J.TargetKey) D)
FROM #joined J
GROUP BY J.TargetKey
IF EXISTS (SELECT * FROM #invoiced) EXEC dbo.AR_INVOICE_CHANGED
EXEC dbo.CUSTOMER_PO_REFRESH @batch
EXEC dbo.AR_SUMMARY_REFRESH NULL, @batch
COMMIT TRANSACTION
GO
