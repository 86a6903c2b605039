IF OBJECT_ID('dbo.RP_AR001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR001
GO
-- Invoices and memos by their date; what was voided is taken off on the day of its voiding.
CREATE PROCEDURE dbo.RP_AR001 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, E.Day AS DocumentDate, RTRIM(E.DocumentKey) AS DocumentKey, C.Customer_Name AS Customer,
  SUM(E.Sign * (L.SLSAmount + L.FinanceAmount)) AS Sales, SUM(E.Sign * L.TaxAmount) AS Tax,
  SUM(E.Sign * L.ARAmount) AS Amount,
  CASE
    WHEN E.Day = R.DocumentDate THEN R.AmountBalance * CASE WHEN R.DocumentKey LIKE 'CRM%' THEN -1 ELSE 1 END
  END AS Balance
FROM dbo.LinesBilled(@from, @to) E
JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = E.DocumentKey AND L.SequenceKey = E.SequenceKey
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = E.DocumentKey
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = R.BillingProfileKey
JOIN dbo.RPT_BRANCH B ON B.BranchKey = P.ProfitCenterKey
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = R.CustomerKey
WHERE @branch = '(ALL)' OR B.BranchKey = @branch
GROUP BY B.BranchName, E.Day, E.DocumentKey, C.Customer_Name, R.DocumentKey, R.DocumentDate, R.AmountBalance
HAVING SUM(E.Sign * L.ARAmount) <> 0 OR SUM(E.Sign * L.TaxAmount) <> 0
ORDER BY B.BranchName, E.Day, E.DocumentKey
GO
