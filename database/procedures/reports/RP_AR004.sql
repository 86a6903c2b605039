IF OBJECT_ID('dbo.RP_AR004', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR004
GO
-- Sales tax on invoices, by tax schedule.
CREATE PROCEDURE dbo.RP_AR004 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.TaxCode, ISNULL(T.Description, D.TaxCode) AS Schedule, T.PercentRate AS Rate, I.DocumentDate, RTRIM(I.DocumentKey) AS DocumentKey, I.BPName AS Customer, SUM(D.SLSAmount) AS Sales, SUM(D.TaxableAmount) AS Taxable, SUM(D.TaxAmount) AS Tax
FROM dbo.AR_INVOICE I
JOIN dbo.AR_INVOICE_DETAIL D ON D.DocumentKey = I.DocumentKey AND D.VoidDate IS NULL
JOIN dbo.RPT_BRANCH B ON B.BranchKey = D.BranchKey
LEFT JOIN dbo.CodeRMSalesTax T ON T.Code = D.TaxCode
WHERE I.DocumentDate >= @from AND I.DocumentDate < DATEADD(day, 1, @to) AND (@branch = '(ALL)' OR B.BranchKey = @branch)
GROUP BY D.TaxCode, ISNULL(T.Description, D.TaxCode), T.PercentRate, I.DocumentDate, I.DocumentKey, I.BPName
ORDER BY D.TaxCode, I.DocumentDate, I.DocumentKey
GO
