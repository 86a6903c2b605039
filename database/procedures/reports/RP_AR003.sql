IF OBJECT_ID('dbo.RP_AR003', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR003
GO
-- Customers' payments and what became of them; also those that came back from the bank. The total is what was received
-- and kept.
CREATE PROCEDURE dbo.RP_AR003 @from datetime, @to datetime AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT RTRIM(P.document_id) AS PaymentKey, P.document_date AS Date, C.Customer_Name AS Customer,
  CASE P.PAYMENT_METHOD WHEN 'CC' THEN 'card' WHEN 'CA' THEN 'cash' ELSE 'check ' + ISNULL(P.Check_Number, '')
  END AS Method,
  P.Checkbook, P.Amount + P.amount_transfer AS Received, D.VoidDate AS Returned, U.Applied, U.Day AS AppliedDate,
  U.Amount
FROM dbo.AR_PAYMENT P
LEFT JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = P.document_id
JOIN dbo.CustomerBillingProfile L ON L.BillingProfileKey = P.primary_billing_id
JOIN dbo.RPT_BRANCH B ON B.BranchKey = L.ProfitCenterKey
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = L.CustomerKey
LEFT JOIN dbo.AR_PAYMENT_USE U ON U.document_id = P.document_id
WHERE P.document_date >= @from AND P.document_date < DATEADD(day, 1, @to)
ORDER BY P.document_date, P.document_id, U.Applied
GO
