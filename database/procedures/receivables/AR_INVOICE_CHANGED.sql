IF OBJECT_ID('dbo.AR_INVOICE_CHANGED', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_CHANGED
GO
-- The lines of the documents in the caller's #invoiced (DocumentKey, Day) have changed on that day: totals, balance,
-- ledger, purchase orders and what the customers owe follow. What a customer has paid too much now is cash of his
-- latest payments again; what a credit has paid too much is open again. One without lines is void.
CREATE PROCEDURE dbo.AR_INVOICE_CHANGED AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @profile char(8), @customer char(8)
BEGIN TRANSACTION
SELECT L.DocumentKey, SUM(L.SLSAmount * V.Live) AS Sales, SUM(L.DiscountAmount * V.Live) AS Discount,
  SUM(L.TaxAmount * V.Live) AS Tax, SUM(L.ARAmount * V.Live) AS Total, SUM(V.Live) AS Lines
INTO #total
FROM dbo.AR_INVOICE_DETAIL L
JOIN #invoiced N ON N.DocumentKey = L.DocumentKey
CROSS APPLY (SELECT CASE WHEN L.VoidDate IS NULL THEN 1 ELSE 0 END AS Live) V
GROUP BY L.DocumentKey
SELECT N.DocumentKey, L.Amount, T.Discount AS Before INTO #terms
FROM #invoiced N
CROSS APPLY dbo.TermsTaken(N.DocumentKey) L
JOIN dbo.AR_TERMS T ON T.DocumentKey = N.DocumentKey
WHERE L.Amount > 0
UPDATE I SET SalesAmount = T.Sales, DiscountAmount = T.Discount, TaxAmount = T.Tax, Amount = T.Total,
  RevisedDate = CASE WHEN I.PrintDate IS NOT NULL THEN N.Day END
FROM dbo.AR_INVOICE I
JOIN #total T ON T.DocumentKey = I.DocumentKey
JOIN #invoiced N ON N.DocumentKey = I.DocumentKey
UPDATE R SET AmountBalance = R.AmountBalance + ABS(T.Total) - R.Amount, Amount = ABS(T.Total)
FROM dbo.AR_DOCUMENT R
JOIN #total T ON T.DocumentKey = R.DocumentKey
-- The discount of the terms that a customer has taken changes as much as that of his invoice.
UPDATE R SET AmountBalance = R.AmountBalance + L.Amount - X.Amount, WriteOffAmount = X.Amount
FROM dbo.AR_DOCUMENT R
JOIN #terms L ON L.DocumentKey = R.DocumentKey
LEFT JOIN dbo.AR_TERMS T ON T.DocumentKey = R.DocumentKey
CROSS APPLY (SELECT L.Amount - L.Before + ISNULL(T.Discount, 0) AS Amount) N
CROSS APPLY (SELECT CASE WHEN N.Amount < 0 THEN 0 WHEN N.Amount > R.Amount THEN R.Amount ELSE N.Amount END AS Amount) X

-- From the latest application back, until the balance is 0.
SELECT P.document_id, P.applied_document_id, P.Amount, N.Day, -R.AmountBalance AS Excess,
  SUM(P.Amount) OVER (PARTITION BY R.DocumentKey ORDER BY P.LastKey DESC ROWS UNBOUNDED PRECEDING) - P.Amount AS Before
INTO #paid
FROM #invoiced N
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = N.DocumentKey AND R.AmountBalance < 0
JOIN (SELECT DocumentKey, document_id, applied_document_id, SUM(Amount) AS Amount, MAX(DetailKey) AS LastKey
  FROM (SELECT N.DocumentKey, A.document_id, X.applied_document_id, X.Amount, A.DetailKey
    FROM #invoiced N
    JOIN dbo.AR_APPLY_DETAIL X ON X.applied_document_id = N.DocumentKey
    JOIN dbo.AR_APPLY A ON A.DetailKey = X.apply_id
    UNION ALL
    SELECT N.DocumentKey, A.document_id, X.applied_document_id, X.Amount, A.DetailKey
    FROM #invoiced N
    JOIN dbo.AR_APPLY A ON A.document_id = N.DocumentKey
    JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey) U
  GROUP BY DocumentKey, document_id, applied_document_id
  HAVING SUM(Amount) > 0) P ON P.DocumentKey = R.DocumentKey
SELECT document_id, applied_document_id, Day AS applied_date,
  -CASE WHEN Excess - Before < Amount THEN Excess - Before ELSE Amount END AS Amount
INTO #apply
FROM #paid
WHERE Excess > Before
EXEC dbo.AR_APPLY_POST NULL
UPDATE R
SET PaidDate = CASE WHEN R.AmountBalance = 0 AND T.Lines > 0 THEN ISNULL(R.PaidDate, N.Day) END,
  VoidDate = CASE T.Lines WHEN 0 THEN N.Day END
FROM dbo.AR_DOCUMENT R
JOIN #invoiced N ON N.DocumentKey = R.DocumentKey
JOIN #total T ON T.DocumentKey = R.DocumentKey
EXEC dbo.AR_LEDGER_ADD

DECLARE customers CURSOR LOCAL STATIC FOR
  SELECT R.CustomerKey, MIN(R.BillingProfileKey)
  FROM dbo.AR_DOCUMENT R
  WHERE R.DocumentKey IN (SELECT DocumentKey
    FROM #invoiced
    UNION ALL
    SELECT document_id
    FROM #apply
    UNION ALL
    SELECT applied_document_id
    FROM #apply)
  GROUP BY R.CustomerKey
OPEN customers
FETCH NEXT FROM customers INTO @customer, @profile
WHILE @@FETCH_STATUS = 0
BEGIN
  EXEC dbo.CUSTOMER_PO_REFRESH NULL, @customer
  EXEC dbo.AR_SUMMARY_REFRESH @profile
  FETCH NEXT FROM customers INTO @customer, @profile
END
COMMIT TRANSACTION
GO
