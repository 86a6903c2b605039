IF OBJECT_ID('dbo.RP_AR001', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR001
GO
-- Invoices and memos by their date.
CREATE PROCEDURE dbo.RP_AR001 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT B.BranchName, D.DocumentDate, RTRIM(D.DocumentKey) AS DocumentKey, C.Customer_Name AS Customer, S.Sign * ISNULL(ABS(I.SalesAmount), D.Amount) AS Sales, S.Sign * ABS(I.TaxAmount) AS Tax, S.Sign * D.Amount AS Amount,
    S.Sign * D.AmountBalance AS Balance
FROM dbo.AR_DOCUMENT D
JOIN (SELECT 1 AS Sign UNION ALL SELECT -1) S ON S.Sign = CASE WHEN D.DocumentKey LIKE 'CRM%' THEN -1 ELSE 1 END
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = D.BillingProfileKey
JOIN dbo.RPT_BRANCH B ON B.BranchKey = P.ProfitCenterKey
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = D.CustomerKey
LEFT JOIN dbo.AR_INVOICE I ON I.DocumentKey = D.DocumentKey
WHERE D.DocumentKey NOT LIKE 'PMT%' AND D.VoidDate IS NULL AND D.DocumentDate >= @from AND D.DocumentDate < DATEADD(day, 1, @to) AND (@branch = '(ALL)' OR B.BranchKey = @branch)
ORDER BY B.BranchName, D.DocumentDate, D.DocumentKey
GO
