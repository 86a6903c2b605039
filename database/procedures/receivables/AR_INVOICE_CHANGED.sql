IF OBJECT_ID('dbo.AR_INVOICE_CHANGED', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_CHANGED
GO
-- The lines of the invoices in the caller's #invoiced (DocumentKey) have changed: totals, balance and ledger follow.
-- What a customer has paid too much now is cash of his latest payments again.
CREATE PROCEDURE dbo.AR_INVOICE_CHANGED @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
BEGIN TRANSACTION
UPDATE I SET SalesAmount = L.Sales, DiscountAmount = L.Discount, TaxAmount = L.Tax, Amount = L.Total
FROM dbo.AR_INVOICE I JOIN #invoiced N ON N.DocumentKey = I.DocumentKey
JOIN (SELECT DocumentKey, SUM(CASE WHEN VoidDate IS NULL THEN SLSAmount ELSE 0 END) AS Sales, SUM(CASE WHEN VoidDate IS NULL THEN DiscountAmount ELSE 0 END) AS Discount,
        SUM(CASE WHEN VoidDate IS NULL THEN TaxAmount ELSE 0 END) AS Tax, SUM(CASE WHEN VoidDate IS NULL THEN ARAmount ELSE 0 END) AS Total
      FROM dbo.AR_INVOICE_DETAIL WHERE DocumentKey IN (SELECT DocumentKey FROM #invoiced) GROUP BY DocumentKey) L ON L.DocumentKey = I.DocumentKey
SELECT R.DocumentKey, R.AmountBalance + ABS(I.Amount) - R.Amount AS Balance INTO #open FROM dbo.AR_DOCUMENT R JOIN dbo.AR_INVOICE I ON I.DocumentKey = R.DocumentKey JOIN #invoiced N ON N.DocumentKey = R.DocumentKey
UPDATE R SET Amount = ABS(I.Amount), AmountBalance = O.Balance FROM dbo.AR_DOCUMENT R JOIN dbo.AR_INVOICE I ON I.DocumentKey = R.DocumentKey JOIN #open O ON O.DocumentKey = R.DocumentKey

-- From the latest application back, until the balance is 0.
SELECT P.document_id, P.applied_document_id, P.Amount, SUM(P.Amount) OVER (PARTITION BY P.applied_document_id ORDER BY P.LastKey DESC ROWS UNBOUNDED PRECEDING) - P.Amount AS Before, -O.Balance AS Excess
INTO #paid FROM #open O JOIN (SELECT A.document_id, X.applied_document_id, SUM(X.Amount) AS Amount, MAX(A.DetailKey) AS LastKey FROM dbo.AR_APPLY A JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
  GROUP BY A.document_id, X.applied_document_id HAVING SUM(X.Amount) > 0) P ON P.applied_document_id = O.DocumentKey
WHERE O.Balance < 0
SELECT document_id, applied_document_id, -CASE WHEN Excess - Before < Amount THEN Excess - Before ELSE Amount END AS Amount, @date AS applied_date INTO #apply FROM #paid WHERE Excess > Before
EXEC dbo.AR_APPLY_POST NULL
UPDATE R SET PaidDate = CASE WHEN R.AmountBalance = 0 THEN ISNULL(R.PaidDate, @date) END FROM dbo.AR_DOCUMENT R JOIN #invoiced N ON N.DocumentKey = R.DocumentKey
EXEC dbo.AR_LEDGER_ADD @date
COMMIT TRANSACTION
GO
