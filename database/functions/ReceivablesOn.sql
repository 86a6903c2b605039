IF OBJECT_ID('dbo.ReceivablesOn') IS NOT NULL DROP FUNCTION dbo.ReceivablesOn
GO
-- What was open of each receivable at the end of a day; payments and credits are negative. It is the present balance
-- less what the ledger and the applied cash have changed since.
CREATE FUNCTION dbo.ReceivablesOn (@day datetime) RETURNS TABLE AS RETURN (
SELECT D.DocumentKey,
  CASE WHEN D.DocumentKey LIKE 'CRM%' OR D.DocumentKey LIKE 'PMT%' THEN -D.AmountBalance ELSE D.AmountBalance
  END - ISNULL(L.Amount, 0) AS Balance
FROM dbo.AR_DOCUMENT D
LEFT JOIN (SELECT DocumentKey, SUM(Amount) AS Amount
           FROM (SELECT source_key AS DocumentKey, Amount FROM dbo.GL_SUBLEDGER
             WHERE post_date >= DATEADD(day, 1, @day) AND module = 'AR' AND posting_id = 'AR-RECEIVABLE'
                 UNION ALL SELECT X.applied_document_id, -X.Amount
                 FROM dbo.AR_APPLY A
                 JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
                 WHERE A.applied_date >= DATEADD(day, 1, @day)
                 UNION ALL SELECT A.document_id, X.Amount
                 FROM dbo.AR_APPLY A
                 JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
                 WHERE A.applied_date >= DATEADD(day, 1, @day)) M
           GROUP BY DocumentKey) L ON L.DocumentKey = D.DocumentKey
WHERE D.DocumentDate < DATEADD(day, 1, @day) AND (D.VoidDate IS NULL OR D.VoidDate >= DATEADD(day, 1, @day)))
GO
