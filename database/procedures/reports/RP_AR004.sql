IF OBJECT_ID('dbo.RP_AR004', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_AR004
GO
-- Sales tax that each company charged on invoices and memos, by tax schedule. What was voided is taken off on the day
-- of its voiding.
CREATE PROCEDURE dbo.RP_AR004 @from datetime, @to datetime, @branch nvarchar(8) AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT D.TaxCode, ISNULL(T.Description, D.TaxCode) AS Schedule, T.PercentRate AS Rate, E.Day AS DocumentDate,
  RTRIM(E.DocumentKey) AS DocumentKey, ISNULL(I.BPName, C.Customer_Name) AS Customer,
  SUM(E.Sign * (D.SLSAmount - D.DiscountAmount)) AS Sales, SUM(E.Sign * D.TaxableAmount) AS Taxable,
  SUM(E.Sign * D.TaxAmount) AS Tax, O.Description AS Corporation
FROM dbo.LinesBilled(@from, @to) E
JOIN dbo.AR_INVOICE_DETAIL D ON D.DocumentKey = E.DocumentKey AND D.SequenceKey = E.SequenceKey
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = E.DocumentKey
JOIN dbo.RPT_BRANCH B ON B.BranchKey = D.BranchKey
LEFT JOIN dbo.AR_INVOICE I ON I.DocumentKey = E.DocumentKey
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = R.CustomerKey
LEFT JOIN dbo.CodeRMSalesTax T ON T.Code = D.TaxCode
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = R.tax_group
LEFT JOIN dbo.GL_CORPORATION O ON O.Corporation = G.corporation
WHERE @branch = '(ALL)' OR B.BranchKey = @branch
GROUP BY O.Description, D.TaxCode, ISNULL(T.Description, D.TaxCode), T.PercentRate, E.Day, E.DocumentKey,
  ISNULL(I.BPName, C.Customer_Name)
HAVING SUM(E.Sign * (D.SLSAmount - D.DiscountAmount)) <> 0 OR SUM(E.Sign * D.TaxAmount) <> 0
ORDER BY O.Description, D.TaxCode, E.Day, E.DocumentKey
GO
