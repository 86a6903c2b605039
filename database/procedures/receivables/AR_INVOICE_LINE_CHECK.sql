IF OBJECT_ID('dbo.AR_INVOICE_LINE_CHECK', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_LINE_CHECK
GO
-- Whether the lines of approved documents in the caller's #line (DocumentKey, SequenceKey, Amount, Day) can be voided.
-- Amount is that of the line that takes their place, or 0; a Day before the last change of the document becomes that
-- one's. Refuses, and answers 1, when one of them can't. Within the caller's transaction nobody else changes the
-- documents from then on.
CREATE PROCEDURE dbo.AR_INVOICE_LINE_CHECK AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @refusal nvarchar(200)
UPDATE C
SET Day = (SELECT CONVERT(date, MAX(Day))
  FROM (SELECT C.Day UNION ALL
    SELECT DocumentDate
    FROM dbo.AR_DOCUMENT WITH (UPDLOCK)
    WHERE DocumentKey = C.DocumentKey
    UNION ALL
    SELECT post_date
    FROM dbo.GL_SUBLEDGER
    WHERE module = 'AR' AND source_key = C.DocumentKey) U)
FROM #line C

SELECT @refusal = MIN(R.Refusal)
FROM #line C
LEFT JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = C.DocumentKey AND L.SequenceKey = C.SequenceKey
LEFT JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = C.DocumentKey
OUTER APPLY dbo.TermsTaken(C.DocumentKey) T
CROSS APPLY (SELECT
    CASE
      WHEN L.DocumentKey IS NULL THEN 'This line no longer exists.'
      WHEN D.DocumentKey IS NULL
        THEN 'Invoice ' + RTRIM(L.DocumentKey) + ' has not been approved yet. Approve or reject it first.'
      WHEN D.VoidDate IS NOT NULL OR L.VoidDate IS NOT NULL THEN 'This line is already void.'
      WHEN D.WriteOffAmount <> 0 AND D.IsWriteOffRecovered = 0 AND D.WriteOffAmount <> T.Amount
        THEN 'This invoice was written off. Recover the write-off first.'
      WHEN dbo.IsPeriodClosed(D.tax_group, C.Day, 'AR') = 1 OR dbo.IsLedgerClosed('AR', C.DocumentKey, C.Day) = 1
        THEN 'The receivables period for this date is closed.'
    END AS Refusal) R
IF @refusal IS NULL
  SELECT @refusal = 'The total of ' + RTRIM(MIN(T.DocumentKey))
    + ' would be negative. Void the entire invoice or enter a credit memo.'
  FROM (SELECT L.DocumentKey, SUM(ISNULL(C.Amount, L.ARAmount)) AS Total
    FROM dbo.AR_INVOICE_DETAIL L
    LEFT JOIN #line C ON C.DocumentKey = L.DocumentKey AND C.SequenceKey = L.SequenceKey
    WHERE L.VoidDate IS NULL AND L.DocumentKey IN (SELECT DocumentKey FROM #line)
    GROUP BY L.DocumentKey) T
  WHERE CASE WHEN T.DocumentKey LIKE 'CRM%' THEN -T.Total ELSE T.Total END < 0
IF @refusal IS NULL RETURN 0
RAISERROR ('%s', 16, 1, @refusal)
RETURN 1
GO
