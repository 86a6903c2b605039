-- Invoices whose lines were void one after the other once counted as paid.
UPDATE D
SET VoidDate = L.Day, PaidDate = NULL
FROM dbo.AR_DOCUMENT D
JOIN (SELECT DocumentKey, MAX(VoidDate) AS Day
  FROM dbo.AR_INVOICE_DETAIL
  GROUP BY DocumentKey
  HAVING COUNT(*) = COUNT(VoidDate)) L ON L.DocumentKey = D.DocumentKey
WHERE D.VoidDate IS NULL AND D.Amount = 0
GO
