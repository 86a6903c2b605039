IF OBJECT_ID('dbo.AR_TERMS_SHARE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_TERMS_SHARE
GO
-- One check pays several invoices, less the discounts of them all; applied to one after the other, it leaves all that it
-- keeps back open on the last. Changes the amounts of the caller's #apply (as for AR_APPLY_POST) so that each invoice
-- lacks its own discount.
CREATE PROCEDURE dbo.AR_TERMS_SHARE AS
SET NOCOUNT, ARITHABORT ON
SELECT A.document_id, A.applied_document_id, D.AmountBalance, D.AmountBalance - A.Amount AS Kept, T.Discount, T.Most
INTO #kept
FROM #apply A
JOIN dbo.AR_DOCUMENT P ON P.DocumentKey = A.document_id
JOIN dbo.AR_DOCUMENT D WITH (UPDLOCK) ON D.DocumentKey = A.applied_document_id
JOIN dbo.AR_TERMS T ON T.DocumentKey = D.DocumentKey
WHERE A.Amount > 0
  AND A.Amount <= D.AmountBalance
  AND T.Discount < D.AmountBalance
  AND (D.WriteOffAmount = 0 OR D.IsWriteOffRecovered = 1)
  AND P.DocumentDate < DATEADD(day, 1, T.LastDay)
  AND NOT EXISTS (SELECT * FROM #apply X
    WHERE X.applied_document_id = A.applied_document_id AND X.document_id <> A.document_id)
-- The last invoice takes what is left of it: a cent, or what was kept back beyond the discounts.
UPDATE A
SET Amount = K.AmountBalance
  - CASE
      WHEN K.Kept <= K.Before THEN 0
      WHEN K.Kept - K.Before < K.Discount OR K.IsLast = 1 THEN K.Kept - K.Before
      ELSE K.Discount
    END
FROM #apply A
JOIN (SELECT K.document_id, K.applied_document_id, K.AmountBalance, K.Discount, P.Kept,
    SUM(K.Discount) OVER (PARTITION BY K.document_id ORDER BY K.applied_document_id ROWS UNBOUNDED PRECEDING)
      - K.Discount AS Before,
    CASE K.applied_document_id WHEN P.LastKey THEN 1 ELSE 0 END AS IsLast
  FROM #kept K
  JOIN (SELECT document_id, SUM(Kept) AS Kept, MAX(applied_document_id) AS LastKey
    FROM #kept
    GROUP BY document_id
    HAVING SUM(Kept) <= SUM(Most) AND MAX(Kept - Most) > 0) P ON P.document_id = K.document_id) K
  ON K.document_id = A.document_id AND K.applied_document_id = A.applied_document_id
GO
