IF OBJECT_ID('dbo.PLACEMENT_INVOICE', 'P') IS NOT NULL DROP PROCEDURE dbo.PLACEMENT_INVOICE
GO
-- The invoice for the person who is placed on a career order, as long as it isn't void.
CREATE PROCEDURE dbo.PLACEMENT_INVOICE @order char(8) AS
SET NOCOUNT ON
SELECT RTRIM(MAX(L.DocumentKey)) AS DocumentKey
FROM dbo.AR_INVOICE_DETAIL L
JOIN dbo.OrderCareer C ON C.Order_ID = L.OrderKey AND C.Employee_ID = L.EmployeeKey
WHERE L.OrderKey = @order AND ISNULL(L.AssignmentKey, '') = '' AND L.VoidDate IS NULL
GO
