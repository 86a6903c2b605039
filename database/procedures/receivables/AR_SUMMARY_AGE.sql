IF OBJECT_ID('dbo.AR_SUMMARY_AGE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_SUMMARY_AGE
GO
-- What customers owe has grown older since yesterday; all else of AR_SUMMARY_REFRESH is as it was.
CREATE PROCEDURE dbo.AR_SUMMARY_AGE AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
SELECT P.BillingProfileKey, P.CustomerKey, SUM(D.AgingBin1) AS AgingBin1, SUM(D.AgingBin2) AS AgingBin2,
  SUM(D.AgingBin3) AS AgingBin3, SUM(D.AgingBin4) AS AgingBin4
INTO #owed
FROM dbo.AR_DOCUMENT_AGED D
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = D.BillingProfileKey
WHERE D.AmountBalance <> 0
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
