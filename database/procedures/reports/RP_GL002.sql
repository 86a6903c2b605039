IF OBJECT_ID('dbo.RP_GL002', 'P') IS NOT NULL DROP PROCEDURE dbo.RP_GL002
GO
-- Journals of a ledger batch: pending ones (@kind W) or posted ones (P).
CREATE PROCEDURE dbo.RP_GL002 @kind nvarchar(2), @batch int AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
SELECT J.journal_id + 0 AS journal_id, J.Description AS Journal, J.transaction_date AS Date,
  CASE WHEN J.Type = 'R' THEN J.reversing_date END AS Reversed, T.transaction_id + 0 AS transaction_id,
  T.Account, T.Subaccount, T.Department, ISNULL(T.Corporation, B.Corporation) AS Corporation, T.Description,
  T.dr_amount, T.cr_amount
INTO #lines
FROM dbo.GL_PENDING_BATCH B
JOIN dbo.GL_PENDING_JOURNAL J ON J.batch_id = B.batch_id
JOIN dbo.GL_PENDING_TRANSACTION T ON T.journal_id = J.journal_id
WHERE J.batch_id = @batch AND @kind <> 'P'
INSERT INTO #lines
SELECT J.journal_id, J.Description, J.transaction_date,
  CASE WHEN J.Type = 'R' THEN J.reversing_date END, T.transaction_id, T.Account, T.Subaccount,
  T.Department, T.Corporation, T.Description, T.dr_amount, T.cr_amount
FROM dbo.GL_JOURNAL J
JOIN dbo.GL_TRANSACTION T ON T.journal_id = J.journal_id
WHERE J.batch_id = @batch AND @kind = 'P'
SELECT L.journal_id, L.Journal, L.Date, L.Reversed, L.Account, A.Description AS AccountName,
  ISNULL(D.Description, CONVERT(nvarchar(10), L.Department)) AS Department, C.Description AS Corporation, L.Description,
  NULLIF(L.dr_amount, 0) AS Debit, NULLIF(L.cr_amount, 0) AS Credit
FROM #lines L
LEFT JOIN dbo.GL_ACCOUNT A ON A.Account = L.Account
LEFT JOIN dbo.GL_DEPARTMENT D ON D.Department = L.Department
LEFT JOIN dbo.GL_CORPORATION C ON C.Corporation = L.Corporation
ORDER BY L.Date, L.journal_id, L.transaction_id
GO
