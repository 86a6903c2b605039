IF OBJECT_ID('dbo.CHECKBOOK_NUMBER', 'V') IS NOT NULL DROP VIEW dbo.CHECKBOOK_NUMBER
GO
-- The numbers that checkbooks have used, with 15 digits: for checks (CHECKS), also those written by hand, for deposits
-- (DIRECT) or paycards (PAYCARD). A void check keeps its number: it stands on a paper.
CREATE VIEW dbo.CHECKBOOK_NUMBER AS
SELECT R.CheckbookKey, R.CheckNumber, CASE WHEN H.PRHistoryKey IS NOT NULL THEN K.Kind
  WHEN EXISTS (SELECT * FROM dbo.VENDORACH V
    WHERE V.DOCUMENT_ID = R.AP_DOCUMENT_ID) THEN 'DIRECT' ELSE 'CHECKS' END AS Kind,
  R.IsVoid, R.RegisterKey
FROM dbo.GL_CHECKBOOK_REGISTER R
LEFT JOIN dbo.PRHist H ON H.PRHistoryKey = R.PRHistoryKey
CROSS APPLY dbo.PaycheckKind(H.CashAmount, H.CheckAmount, H.DirectDepositAmount) K
WHERE R.Type IN ('PR', 'AP')
UNION ALL
SELECT R.CheckbookKey, RIGHT(REPLICATE('0', 15) + LTRIM(RTRIM(R.CheckNumber)), 15), 'CHECKS', R.IsVoid,
  R.RegisterKey
FROM dbo.GL_CHECKBOOK_REGISTER R
WHERE R.Type = 'M' AND R.Amount < 0 AND R.CheckNumber > ''
GO
