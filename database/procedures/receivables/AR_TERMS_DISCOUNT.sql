IF OBJECT_ID('dbo.AR_TERMS_DISCOUNT', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_TERMS_DISCOUNT
GO
-- Invoices that the caller's #apply (document_id, applied_document_id, Amount, applied_date) has paid in time, all but
-- the discount of their terms, owe no more of it. The day that counts is that of the payment, whenever it or a credit is
-- applied. Where #apply takes a payment back, the discount is owed again.
CREATE PROCEDURE dbo.AR_TERMS_DISCOUNT AS
SET NOCOUNT, ARITHABORT ON
SELECT D.DocumentKey, 'AR-TERMS' AS posting_id, L.Account, L.Subaccount,
  CASE WHEN A.applied_date < D.DocumentDate THEN D.DocumentDate ELSE A.applied_date END AS Day,
  CASE
    WHEN A.Amount < 0 THEN -L.Amount
    WHEN D.AmountBalance < T.Discount THEN D.AmountBalance
    ELSE T.Discount
  END AS Amount
INTO #let_off
FROM (SELECT applied_document_id, SUM(Amount) AS Amount, MAX(applied_date) AS applied_date
  FROM #apply
  GROUP BY applied_document_id) A
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.applied_document_id AND D.VoidDate IS NULL
OUTER APPLY (SELECT * FROM dbo.AR_TERMS T WHERE T.DocumentKey = D.DocumentKey) T -- joined, it would read all invoices
OUTER APPLY dbo.TermsTaken(D.DocumentKey) L
OUTER APPLY (SELECT ISNULL(MAX(CASE WHEN P.DocumentKey LIKE 'PMT%' THEN P.DocumentDate END), MAX(P.DocumentDate)) AS Day
  FROM dbo.AR_APPLY_DETAIL X
  JOIN dbo.AR_APPLY Y ON Y.DetailKey = X.apply_id
  JOIN dbo.AR_DOCUMENT P ON P.DocumentKey = Y.document_id AND P.VoidDate IS NULL
  WHERE X.applied_document_id = D.DocumentKey) P
WHERE A.Amount < 0 AND L.Amount > 0
  OR A.Amount > 0
    AND D.AmountBalance > 0
    AND (D.WriteOffAmount = 0 OR D.IsWriteOffRecovered = 1)
    AND P.Day < DATEADD(day, 1, T.LastDay)
    AND D.AmountBalance <= T.Most
UPDATE D
SET AmountBalance = D.AmountBalance - X.Amount,
  WriteOffAmount = CASE WHEN X.Amount > 0 THEN X.Amount WHEN L.Rest > 0 THEN L.Rest ELSE D.WriteOffAmount END,
  IsWriteOffRecovered = CASE WHEN X.Amount > 0 OR L.Rest > 0 THEN 0 ELSE 1 END,
  PaidDate = CASE WHEN D.AmountBalance = X.Amount THEN X.Day END
FROM dbo.AR_DOCUMENT D
JOIN #let_off X ON X.DocumentKey = D.DocumentKey
CROSS APPLY (SELECT D.WriteOffAmount + X.Amount AS Rest) L
EXEC dbo.AR_LEDGER_LET_OFF
GO
