IF OBJECT_ID('dbo.GL_PERIOD_WAITING', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_PERIOD_WAITING
GO
-- What some periods of a company's year (numbers with commas between them) have that the ledger hasn't, by book.
CREATE PROCEDURE dbo.GL_PERIOD_WAITING @corporation int, @year int, @periods nvarchar(max) AS
SET NOCOUNT ON
SELECT CASE W.Book WHEN 'PR' THEN 'Payroll' WHEN 'AR' THEN 'Receivables' WHEN 'AP' THEN 'Payables'
    WHEN 'CM' THEN 'Checkbooks' ELSE 'Journal entries' END AS Book, COUNT(DISTINCT W.Entry) AS Entries
FROM (SELECT module AS Book, source_key AS Entry, Corporation, post_date AS Day
  FROM dbo.GL_SUBLEDGER
  WHERE journal_posted IS NULL
  UNION ALL
  SELECT 'CM', CONVERT(nvarchar(15), R.RegisterKey), C.Corporation, R.checkdate
  FROM dbo.GL_CHECKBOOK_REGISTER R
  JOIN dbo.REGISTER_CORPORATION C ON C.RegisterKey = R.RegisterKey
  WHERE R.cm_journal_posted IS NULL
  UNION ALL
  SELECT 'CM', CONVERT(nvarchar(15), R.RegisterKey), C.Corporation, R.VoidDate
  FROM dbo.GL_CHECKBOOK_REGISTER R
  JOIN dbo.REGISTER_CORPORATION C ON C.RegisterKey = R.RegisterKey
  WHERE R.IsVoid = 1 AND R.cm_void_journal_posted IS NULL
  UNION ALL
  SELECT 'GL', CONVERT(nvarchar(15), J.journal_id), ISNULL(T.Corporation, B.Corporation), J.transaction_date
  FROM dbo.GL_PENDING_JOURNAL J
  JOIN dbo.GL_PENDING_BATCH B ON B.batch_id = J.batch_id
  LEFT JOIN dbo.GL_PENDING_TRANSACTION T ON T.journal_id = J.journal_id
  WHERE ISNULL(B.Source, '') NOT IN ('PR', 'AR', 'AP', 'CM', 'CLOSE')) W
JOIN dbo.GL_PERIOD P ON P.Corporation = W.Corporation AND W.Day >= P.Start_Date AND W.Day < DATEADD(day, 1, P.End_Date)
WHERE P.Corporation = @corporation AND P.fiscal_year = @year AND P.gl_closed = 0
  AND ',' + @periods + ',' LIKE '%,' + CONVERT(nvarchar(12), P.Period) + ',%'
GROUP BY W.Book
ORDER BY 1
GO
