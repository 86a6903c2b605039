IF OBJECT_ID('dbo.AR_SUMMARY_AGE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_SUMMARY_AGE
GO
-- What customers owe has grown older since yesterday; all else of AR_SUMMARY_REFRESH is as it was.
CREATE PROCEDURE dbo.AR_SUMMARY_AGE AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
SELECT P.BillingProfileKey, P.CustomerKey,
  SUM(CASE WHEN D.Age <= 30 THEN D.Balance ELSE 0 END) AS AgingBin1,
  SUM(CASE WHEN D.Age BETWEEN 31 AND 60 THEN D.Balance ELSE 0 END) AS AgingBin2,
  SUM(CASE WHEN D.Age BETWEEN 61 AND 90 THEN D.Balance ELSE 0 END) AS AgingBin3,
  SUM(CASE WHEN D.Age > 90 THEN D.Balance ELSE 0 END) AS AgingBin4
INTO #owed
FROM (SELECT BillingProfileKey, DATEDIFF(day, DocumentDate, GETDATE()) AS Age,
    CASE WHEN LEFT(DocumentKey, 3) IN ('CRM', 'PMT') THEN -AmountBalance ELSE AmountBalance END AS Balance
  FROM dbo.AR_DOCUMENT
  WHERE AmountBalance <> 0 AND VoidDate IS NULL) D
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = D.BillingProfileKey
GROUP BY P.BillingProfileKey, P.CustomerKey
BEGIN TRANSACTION
UPDATE S SET AgingBin1 = O.AgingBin1, AgingBin2 = O.AgingBin2, AgingBin3 = O.AgingBin3, AgingBin4 = O.AgingBin4
FROM dbo.AR_BILLING_PROFILE_SUMMARY S
JOIN #owed O ON O.BillingProfileKey = S.BillingProfileKey
UPDATE S SET AgingBin1 = O.AgingBin1, AgingBin2 = O.AgingBin2, AgingBin3 = O.AgingBin3, AgingBin4 = O.AgingBin4
FROM dbo.AR_CUSTOMER_SUMMARY S
JOIN (SELECT CustomerKey, SUM(AgingBin1) AS AgingBin1, SUM(AgingBin2) AS AgingBin2, SUM(AgingBin3) AS AgingBin3,
  SUM(AgingBin4) AS AgingBin4 FROM #owed GROUP BY CustomerKey) O ON O.CustomerKey = S.CustomerKey
COMMIT TRANSACTION
GO
