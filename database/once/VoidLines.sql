-- Whether lines of invoices were void before their invoice or paycheck could once be told by the days alone.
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
