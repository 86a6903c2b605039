IF OBJECT_ID('dbo.RP_AR001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR001
GO
-- Invoices and memos by their date, in the branches of their orders; what was voided is taken off on the day of its
-- voiding. Sales are those of the sales tax report and of gross profit, after discounts. What is open of a document
-- stands once, in the first of its branches.
CREATE PROCEDURE dbo.RP_AR001 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, E.Day AS DocumentDate, RTRIM(E.DocumentKey) AS DocumentKey, C.Customer_Name AS Customer,
  SUM(E.Sign * (L.SLSAmount - L.DiscountAmount)) AS Sales, SUM(E.Sign * L.TaxAmount) AS Tax,
  SUM(E.Sign * L.FinanceAmount) AS Interest, SUM(E.Sign * L.ARAmount) AS Amount,
  CASE
    WHEN E.Day = R.DocumentDate
      AND ROW_NUMBER() OVER (PARTITION BY E.DocumentKey, E.Day ORDER BY B.BranchName, B.BranchKey) = 1
      THEN R.AmountBalance * CASE WHEN R.DocumentKey LIKE 'CRM%' THEN -1 ELSE 1 END
  END AS Balance
FROM dbo.LinesBilled(@from, @to) E
JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = E.DocumentKey AND L.SequenceKey = E.SequenceKey
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = E.DocumentKey
JOIN dbo.RPT_BRANCH B ON B.BranchKey = L.BranchKey
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = R.CustomerKey
WHERE @branch = '(ALL)' OR B.BranchKey = @branch
GROUP BY B.BranchName, B.BranchKey, E.Day, E.DocumentKey, C.Customer_Name, R.DocumentKey, R.DocumentDate,
  R.AmountBalance
HAVING SUM(E.Sign * L.ARAmount) <> 0 OR SUM(E.Sign * L.TaxAmount) <> 0
ORDER BY B.BranchName, E.Day, E.DocumentKey
GO
