IF OBJECT_ID('dbo.AR_PAYMENT_USE', 'V') IS NOT NULL DROP VIEW dbo.AR_PAYMENT_USE
GO
-- What became of each cent that customers paid: applied to documents, transferred, or not applied yet. The lines of a
-- payment add up to its entry in the checkbook, those of one that came back to 0.
CREATE VIEW dbo.AR_PAYMENT_USE AS
SELECT A.document_id, RTRIM(X.applied_document_id) AS Applied, A.applied_date AS Day, X.Amount
FROM dbo.AR_APPLY A
JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
UNION ALL
SELECT D.DocumentKey, 'transferred', P.document_date, P.amount_transfer
FROM dbo.AR_PAYMENT P
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = P.document_id
WHERE P.amount_transfer <> 0 AND D.VoidDate IS NULL
UNION ALL
SELECT DocumentKey, 'not applied', NULL, AmountBalance
FROM dbo.AR_DOCUMENT
WHERE AmountBalance <> 0
GO
