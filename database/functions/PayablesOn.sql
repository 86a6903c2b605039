IF OBJECT_ID('dbo.PayablesOn') IS NOT NULL DROP FUNCTION dbo.PayablesOn
GO
-- What was open of each payable at the end of a day; payments and credits are negative. It is the present balance less
-- what was paid and taken back since.
CREATE FUNCTION dbo.PayablesOn (@day datetime) RETURNS TABLE AS RETURN (
SELECT D.document_id, CASE WHEN D.VoidDate IS NULL THEN D.Balance ELSE D.Amount END - ISNULL(L.Amount, 0) AS Balance
FROM dbo.AP_DOCUMENT D
LEFT JOIN (SELECT document_id, SUM(Amount) AS Amount
           FROM (SELECT applied_document_id AS document_id, Amount + discount_amount AS Amount FROM dbo.AP_APPLY
             WHERE applied_date >= DATEADD(day, 1, @day)
                 UNION ALL SELECT ISNULL(from_document_id, document_id), -Amount
                 FROM dbo.AP_APPLY
                 WHERE applied_date >= DATEADD(day, 1, @day)) M
           GROUP BY document_id) L ON L.document_id = D.document_id
WHERE D.document_date < DATEADD(day, 1, @day) AND (D.VoidDate IS NULL OR D.VoidDate >= DATEADD(day, 1, @day)))
GO
