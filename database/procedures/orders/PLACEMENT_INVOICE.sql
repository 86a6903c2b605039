IF OBJECT_ID('dbo.PLACEMENT_INVOICE', 'P') IS NOT NULL DROP PROCEDURE dbo.PLACEMENT_INVOICE
GO
-- The invoices for the person who is placed on a career order, as long as they aren't void, and what they have billed of
-- the fee.
CREATE PROCEDURE dbo.PLACEMENT_INVOICE @order char(8) AS
SET NOCOUNT ON
SELECT L.DocumentKey, L.SLSAmount
INTO #line
FROM dbo.AR_INVOICE_DETAIL L
JOIN dbo.OrderCareer C ON C.Order_ID = L.OrderKey AND C.Employee_ID = L.EmployeeKey
WHERE L.OrderKey = @order AND ISNULL(L.AssignmentKey, '') = '' AND L.VoidDate IS NULL
SELECT STUFF((SELECT ', ' + RTRIM(DocumentKey) FROM #line GROUP BY DocumentKey ORDER BY DocumentKey FOR XML PATH('')),
    1, 2, '') AS DocumentKey,
  (SELECT SUM(SLSAmount) FROM #line) AS Billed
GO
