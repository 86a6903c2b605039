-- Whether a customer had an invoice before it was changed could once be told by the days alone.
UPDATE I
SET RevisedDate = L.Day
FROM dbo.AR_INVOICE I
JOIN (SELECT L.DocumentKey, MAX(ISNULL(L.VoidDate, L.AccountingDate)) AS Day
  FROM dbo.AR_INVOICE_DETAIL L
  JOIN dbo.AR_INVOICE N ON N.DocumentKey = L.DocumentKey
  WHERE L.VoidDate IS NOT NULL OR L.AccountingDate > N.DocumentDate
  GROUP BY L.DocumentKey) L ON L.DocumentKey = I.DocumentKey AND L.Day >= CONVERT(date, I.PrintDate)
GO
