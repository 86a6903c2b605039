IF OBJECT_ID('dbo.POSITIVE_PAY_CHECK', 'V') IS NOT NULL DROP VIEW dbo.POSITIVE_PAY_CHECK
GO
-- Checks on paper, of payroll and to vendors, with the name that stands on them. Of a paycheck only the part counts
-- that
-- no bank file carries. One is new while the bank doesn't know of it, or not yet that it is void.
CREATE VIEW dbo.POSITIVE_PAY_CHECK AS
SELECT R.RegisterKey, R.CheckbookKey, R.BatchKey, R.CheckNumber, CASE R.Type WHEN 'PR' THEN H.CashAmount ELSE -R.Amount
  END AS Amount, R.checkdate, R.IsVoid, CASE R.Type WHEN 'PR' THEN H.EMNAMEFIRSTLAST ELSE R.PAYEE END AS PAYEE,
  CASE WHEN R.positive_pay_date IS NULL OR R.VoidDate > R.positive_pay_date THEN 1 ELSE 0 END AS IsNew
FROM dbo.GL_CHECKBOOK_REGISTER R LEFT JOIN dbo.PRHist H ON H.PRHistoryKey = R.PRHistoryKey
WHERE R.Type = 'PR' AND H.CashAmount > 0 OR R.Type = 'AP' AND R.Amount < 0
  AND NOT EXISTS (SELECT * FROM dbo.VENDORACH A WHERE A.DOCUMENT_ID = R.AP_DOCUMENT_ID)
GO
