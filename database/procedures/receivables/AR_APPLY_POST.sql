IF OBJECT_ID('dbo.AR_APPLY_POST', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_APPLY_POST
GO
-- Applies the cash of payments and credits to open documents, as the caller's #apply says (document_id,
-- applied_document_id, Amount, applied_date). Never more than is open: the rest stays cash of the payment. A negative
-- amount takes back what was applied. Nothing is applied before both documents exist, nor taken back before it was.
CREATE PROCEDURE dbo.AR_APPLY_POST @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @made TABLE (DetailKey int NOT NULL, document_id char(15) NOT NULL)
BEGIN TRANSACTION
SELECT A.document_id, A.applied_document_id, A.Amount,
  (SELECT MAX(Day)
    FROM (SELECT A.applied_date AS Day
      UNION ALL
      SELECT DocumentDate
      FROM dbo.AR_DOCUMENT
      WHERE DocumentKey IN (A.document_id, A.applied_document_id)
      UNION ALL
      SELECT P.applied_date
      FROM dbo.AR_APPLY P
      JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = P.DetailKey
      WHERE A.Amount < 0
        AND P.document_id = A.document_id
        AND X.applied_document_id = A.applied_document_id) D) AS applied_date
INTO #dated
FROM #apply A
WHERE A.document_id <> A.applied_document_id

-- What the paid document has room for, then what the payment has left.
SELECT document_id, applied_document_id, applied_date,
  CASE WHEN Amount <= Room THEN Amount WHEN Room > 0 THEN Room ELSE 0 END AS Amount
INTO #fitting
FROM (SELECT A.*,
    CASE
      WHEN A.Amount < 0 THEN 0
      ELSE D.AmountBalance + A.Amount
        - SUM(CASE WHEN A.Amount > 0 THEN A.Amount ELSE 0 END) OVER (PARTITION BY A.applied_document_id
          ORDER BY A.document_id ROWS UNBOUNDED PRECEDING)
    END AS Room
  FROM #dated A
  JOIN dbo.AR_DOCUMENT D WITH (UPDLOCK) ON D.DocumentKey = A.applied_document_id AND D.VoidDate IS NULL) X
SELECT document_id, applied_document_id, applied_date,
  CASE WHEN Amount <= Room THEN Amount WHEN Room > 0 THEN Room ELSE 0 END AS Amount
INTO #applied
FROM (SELECT A.*,
    CASE
      WHEN A.Amount < 0 THEN 0
      ELSE D.AmountBalance + A.Amount
        - SUM(CASE WHEN A.Amount > 0 THEN A.Amount ELSE 0 END) OVER (PARTITION BY A.document_id
          ORDER BY A.applied_document_id ROWS UNBOUNDED PRECEDING)
    END AS Room
  FROM #fitting A
  JOIN dbo.AR_DOCUMENT D WITH (UPDLOCK) ON D.DocumentKey = A.document_id) X
DELETE #applied WHERE Amount = 0

INSERT INTO dbo.AR_APPLY (BATCHKEY, document_id, applied_date)
OUTPUT inserted.DetailKey, inserted.document_id INTO @made
SELECT @batch, document_id, applied_date
FROM #applied
GROUP BY document_id, applied_date
INSERT INTO dbo.AR_APPLY_DETAIL (apply_id, applied_document_id, tax_group, Amount)
SELECT M.DetailKey, A.applied_document_id, D.tax_group, A.Amount
FROM #applied A
JOIN @made M ON M.document_id = A.document_id
JOIN dbo.AR_APPLY P ON P.DetailKey = M.DetailKey AND P.applied_date = A.applied_date
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = A.applied_document_id
UPDATE D
SET AmountBalance = D.AmountBalance - A.Amount, PaidDate = CASE WHEN D.AmountBalance = A.Amount THEN A.applied_date END
FROM dbo.AR_DOCUMENT D
JOIN (SELECT DocumentKey, SUM(Amount) AS Amount, MAX(applied_date) AS applied_date
  FROM (SELECT document_id AS DocumentKey, Amount, applied_date
    FROM #applied
    UNION ALL
    SELECT applied_document_id, Amount, applied_date
    FROM #applied) X
  GROUP BY DocumentKey) A ON A.DocumentKey = D.DocumentKey

SELECT document_id, applied_document_id, Amount, applied_date AS Day INTO #paid_for FROM #applied
EXEC dbo.AR_LEDGER_BETWEEN
COMMIT TRANSACTION
GO
