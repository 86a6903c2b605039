IF OBJECT_ID('dbo.GL_BATCH_MAKE', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_BATCH_MAKE
GO
-- Makes a ledger batch of the caller's #gl_line (post_date, corporation, department, Account, Subaccount, Amount) and
-- answers it in @batch: one journal for each day, in balance in each company. The caller marks what it took by
-- #gl_journal (post_date, journal_id).
CREATE PROCEDURE dbo.GL_BATCH_MAKE @source nvarchar(10), @corporation int, @description nvarchar(100),
  @batch int OUTPUT AS
SET NOCOUNT, ARITHABORT ON
INSERT INTO dbo.GL_PENDING_BATCH (Description, Status, Source, Corporation, Owner_User)
VALUES (@description,
  (SELECT MIN(Code) FROM dbo.GL_BATCH_STATUS WHERE IsDefault = 1),
  @source, @corporation, dbo.CurrentUserKey())
SET @batch = SCOPE_IDENTITY()
SELECT post_date, corporation, department, Account, ISNULL(Subaccount, 0) AS Subaccount, SUM(Amount) AS Amount
INTO #gl_sum
FROM #gl_line
GROUP BY post_date, corporation, department, Account, ISNULL(Subaccount, 0)
INSERT INTO dbo.GL_PENDING_JOURNAL (batch_id, Description, Type, transaction_date)
SELECT DISTINCT @batch, @description, 'S', post_date
FROM #gl_sum
INSERT INTO #gl_journal (post_date, journal_id)
SELECT transaction_date, journal_id
FROM dbo.GL_PENDING_JOURNAL
WHERE batch_id = @batch
INSERT INTO dbo.GL_PENDING_TRANSACTION (journal_id, Description, Corporation, Department, Account, Subaccount,
  dr_amount, cr_amount)
SELECT J.journal_id, @description, L.corporation, L.department, L.Account, L.Subaccount,
  CASE WHEN L.Amount > 0 THEN L.Amount ELSE 0 END, CASE WHEN L.Amount < 0 THEN -L.Amount ELSE 0 END
FROM #gl_sum L
JOIN #gl_journal J ON J.post_date = L.post_date
WHERE L.Amount <> 0
ORDER BY J.journal_id, L.corporation, L.department, L.Account, L.Subaccount
-- What one company owes another.
INSERT INTO dbo.GL_PENDING_TRANSACTION (journal_id, Description, Corporation, Department, Account, Subaccount,
  dr_amount, cr_amount)
SELECT J.journal_id, 'Between companies', L.corporation, MIN(L.department), MAX(D.Account),
  ISNULL(MAX(D.Subaccount), 0), CASE WHEN SUM(L.Amount) < 0 THEN -SUM(L.Amount) ELSE 0 END,
  CASE WHEN SUM(L.Amount) > 0 THEN SUM(L.Amount) ELSE 0 END
FROM #gl_sum L
JOIN #gl_journal J ON J.post_date = L.post_date
JOIN dbo.GL_POSTING_DEFAULT D ON D.posting_id = 'GL-CORP-TO-CORP'
GROUP BY J.journal_id, L.corporation
HAVING SUM(L.Amount) <> 0
UPDATE B SET control_count = T.Journals, control_total = T.Total, actual_count = T.Journals, actual_total = T.Total
FROM dbo.GL_PENDING_BATCH B
CROSS JOIN (SELECT COUNT(DISTINCT journal_id) AS Journals, ISNULL(SUM(dr_amount), 0) AS Total
  FROM dbo.GL_PENDING_TRANSACTION
  WHERE journal_id IN (SELECT journal_id FROM #gl_journal)) T
WHERE B.batch_id = @batch
GO
