IF OBJECT_ID('dbo.LinesBilled') IS NOT NULL DROP FUNCTION dbo.LinesBilled
GO
-- The lines that were billed (Sign 1) and voided (-1) from one day to another, as the ledger has them: a line of
-- December that is void since January counts in both months.
CREATE FUNCTION dbo.LinesBilled (@from datetime, @to datetime) RETURNS TABLE AS RETURN (
SELECT L.DocumentKey, L.SequenceKey, L.AccountingDate AS Day, 1 AS Sign
FROM dbo.AR_INVOICE_DETAIL L
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = L.DocumentKey
WHERE L.AccountingDate >= @from AND L.AccountingDate < DATEADD(day, 1, @to)
UNION ALL
SELECT L.DocumentKey, L.SequenceKey, L.VoidDate, -1
FROM dbo.AR_INVOICE_DETAIL L
JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = L.DocumentKey
WHERE L.VoidDate >= @from AND L.VoidDate < DATEADD(day, 1, @to)
)
GO
