-- What came first could once be told by the days alone: that lines of invoices were void, or their invoice or paycheck;
-- and that a customer had an invoice, or that it was changed.
UPDATE L
SET IsRefused = CASE WHEN R.VoidDate <= L.VoidDate OR P.Day = L.VoidDate THEN 0 ELSE 1 END,
  IsVoidWithPay = CASE WHEN P.Day >= L.VoidDate THEN 1 ELSE 0 END
FROM dbo.AR_INVOICE_DETAIL L
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = L.DocumentKey
OUTER APPLY (SELECT MAX(H.VOIDDATETIME) AS Day
  FROM dbo.PRHistEarn E
  JOIN dbo.PRHist H ON H.PRHistoryKey = E.PRHistoryKey
  WHERE E.TCDetailKey = L.TimecardDetailKey) P
WHERE L.VoidDate IS NOT NULL AND L.TimecardDetailKey > 0
GO
UPDATE I
SET RevisedDate = L.Day
FROM dbo.AR_INVOICE I
JOIN (SELECT L.DocumentKey, MAX(ISNULL(L.VoidDate, L.AccountingDate)) AS Day
  FROM dbo.AR_INVOICE_DETAIL L
  JOIN dbo.AR_INVOICE N ON N.DocumentKey = L.DocumentKey
  WHERE L.VoidDate IS NOT NULL OR L.AccountingDate > N.DocumentDate
  GROUP BY L.DocumentKey) L ON L.DocumentKey = I.DocumentKey AND L.Day >= CONVERT(date, I.PrintDate)
GO
