IF OBJECT_ID('dbo.GL_BATCH_PREPARE_CM', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_BATCH_PREPARE_CM
GO
-- Carries the entries of the checkbooks into a ledger batch: money on one side, what it was for on the other. A void
-- entry is taken back on the day of its voiding, on the accounts that it had. Answers the batch, NULL when there is
-- nothing to take.
CREATE PROCEDURE dbo.GL_BATCH_PREPARE_CM @group nvarchar(15), @start datetime, @end datetime,
  @description nvarchar(100) = NULL, @batch int = NULL AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @made int, @taken int, @corporation int, @missing nvarchar(200)
BEGIN TRANSACTION
SELECT R.RegisterKey + 0 AS RegisterKey, CONVERT(datetime, CONVERT(date, R.checkdate)) AS post_date, 0 AS is_void
INTO #entry
FROM dbo.GL_CHECKBOOK_REGISTER R WITH (UPDLOCK)
WHERE R.cm_journal_pending IS NULL AND R.cm_journal_posted IS NULL
  AND (R.BatchKey = @batch OR @batch IS NULL AND R.checkdate >= @start AND R.checkdate < DATEADD(day, 1, @end))
  AND dbo.IsInBooksOf(R.RegisterKey, @group) = 1
INSERT INTO #entry (RegisterKey, post_date, is_void)
SELECT R.RegisterKey, CONVERT(date, R.VoidDate), 1
FROM dbo.GL_CHECKBOOK_REGISTER R WITH (UPDLOCK)
WHERE R.IsVoid = 1 AND R.cm_void_journal_pending IS NULL AND R.cm_void_journal_posted IS NULL
  AND (R.BatchKey = @batch OR @batch IS NULL AND R.VoidDate >= @start AND R.VoidDate < DATEADD(day, 1, @end))
  AND (R.cm_journal_pending > 0 OR R.cm_journal_posted > 0 OR R.RegisterKey IN (SELECT RegisterKey FROM #entry))
  AND dbo.IsInBooksOf(R.RegisterKey, @group) = 1
IF NOT EXISTS (SELECT * FROM #entry)
BEGIN
  COMMIT TRANSACTION
  SELECT CONVERT(int, NULL) AS batch_id
  RETURN
END

-- The checkbook's side and, for each line of the entry, the other one. What was prepared before keeps its accounts.
SELECT R.RegisterKey + 0 AS RegisterKey, 0 AS DETAIL_ID, ISNULL(R.cm_corporation, G.corporation) AS corporation,
  COALESCE(R.cm_department, P.Department, 0) AS department,
  COALESCE(R.cm_dr_account, R.cm_cr_account, B.account, D.Account) AS Account,
  CASE WHEN ISNULL(R.cm_dr_account, R.cm_cr_account) IS NOT NULL THEN ISNULL(R.cm_dr_subaccount, R.cm_cr_subaccount)
    WHEN B.account IS NULL THEN D.Subaccount ELSE B.Subaccount END AS Subaccount, R.Amount,
  CONVERT(nvarchar(200), 'The checkbook ' + R.CheckbookKey) AS Name, CONVERT(int, NULL) AS closed_account
INTO #side
FROM (SELECT DISTINCT RegisterKey FROM #entry) E
JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.RegisterKey = E.RegisterKey
JOIN dbo.GL_CHECKBOOK B ON B.CheckbookKey = R.CheckbookKey
LEFT JOIN dbo.GL_POSTING_DEFAULT D ON D.posting_id = 'CM-CHECKING'
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = R.TAX_GROUP
LEFT JOIN dbo.CFG_BranchProfile P ON P.Branch_ID = ISNULL(R.branch_id, B.BranchKey)
INSERT INTO #side (RegisterKey, DETAIL_ID, corporation, department, Account, Subaccount, Amount, Name,
  closed_account)
SELECT R.RegisterKey, X.DETAIL_ID, COALESCE(X.cm_corporation, R.cm_corporation, G.corporation),
  COALESCE(X.cm_department, P.Department, R.cm_department, 0), A.Account, A.Subaccount, -X.Amount, A.Name,
  CASE WHEN C.Active = 0 AND A.is_kept = 0 THEN C.Account END
FROM (SELECT DISTINCT RegisterKey FROM #entry) N
JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.RegisterKey = N.RegisterKey
JOIN dbo.GL_CHECKBOOK_REGISTER_DETAIL X ON X.checkbook_register_id = R.RegisterKey
JOIN dbo.REGISTER_ACCOUNT A ON A.DETAIL_ID = X.DETAIL_ID
LEFT JOIN dbo.GL_ACCOUNT C ON C.Account = A.Account
LEFT JOIN dbo.PR_TAX_GROUP G ON G.PRTaxGroupKey = R.TAX_GROUP
LEFT JOIN dbo.CFG_BranchProfile P ON P.Branch_ID = X.branch_id
SELECT @missing = MIN(
    CASE
      WHEN Account IS NULL THEN Name + ' has no account.'
      WHEN corporation IS NULL THEN Name + ' has no corporation.'
      WHEN closed_account > 0
        THEN 'Account ' + RTRIM(closed_account)
          + ' doesn''t allow posting. Allow it in the chart of accounts, or enter a posting exception.'
    END),
  @corporation = ISNULL((SELECT corporation FROM dbo.PR_TAX_GROUP WHERE PRTaxGroupKey = @group), MIN(corporation))
FROM #side
IF @missing IS NULL
  AND EXISTS (SELECT corporation FROM #side GROUP BY RegisterKey, corporation HAVING SUM(Amount) <> 0)
  SELECT @missing = 'The posting ' + posting_id + ' has no account. Enter one in the posting defaults.'
  FROM dbo.GL_POSTING_DEFAULT
  WHERE posting_id = 'GL-CORP-TO-CORP' AND Account IS NULL
IF @missing IS NOT NULL
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('%s', 16, 1, @missing)
  RETURN
END

SELECT E.post_date, S.corporation, S.department, S.Account, S.Subaccount,
  CASE E.is_void WHEN 1 THEN -S.Amount ELSE S.Amount END AS Amount INTO #gl_line
FROM #entry E
JOIN #side S ON S.RegisterKey = E.RegisterKey
CREATE TABLE #gl_journal (post_date datetime, journal_id int)
SET @description = ISNULL(NULLIF(@description, ''),
  'Checkbooks' + ISNULL(' batch ' + CONVERT(nvarchar(10), @batch), ''))
EXEC dbo.GL_BATCH_MAKE 'CM', @corporation, @description, @made OUTPUT
UPDATE R
SET cm_journal_pending = J.journal_id, cm_corporation = S.corporation, cm_department = S.department,
  cm_dr_account = CASE WHEN S.Amount >= 0 THEN S.Account END,
  cm_dr_subaccount = CASE WHEN S.Amount >= 0 THEN S.Subaccount END,
  cm_dr_amount = CASE WHEN S.Amount >= 0 THEN S.Amount END, cm_cr_account = CASE WHEN S.Amount < 0 THEN S.Account END,
  cm_cr_subaccount = CASE WHEN S.Amount < 0 THEN S.Subaccount END, cm_cr_amount = CASE WHEN S.Amount < 0 THEN -S.Amount
  END
FROM dbo.GL_CHECKBOOK_REGISTER R
JOIN #entry E ON E.RegisterKey = R.RegisterKey AND E.is_void = 0
JOIN #gl_journal J ON J.post_date = E.post_date
JOIN #side S ON S.RegisterKey = R.RegisterKey AND S.DETAIL_ID = 0
WHERE R.cm_journal_pending IS NULL AND R.cm_journal_posted IS NULL
SET @taken = @@ROWCOUNT
UPDATE X
SET cm_journal_pending = J.journal_id, cm_corporation = S.corporation, cm_department = S.department,
  cm_dr_account = CASE WHEN S.Amount >= 0 THEN S.Account END,
  cm_dr_subaccount = CASE WHEN S.Amount >= 0 THEN S.Subaccount END,
  cm_dr_amount = CASE WHEN S.Amount >= 0 THEN S.Amount END, cm_cr_account = CASE WHEN S.Amount < 0 THEN S.Account END,
  cm_cr_subaccount = CASE WHEN S.Amount < 0 THEN S.Subaccount END, cm_cr_amount = CASE WHEN S.Amount < 0 THEN -S.Amount
  END
FROM dbo.GL_CHECKBOOK_REGISTER_DETAIL X
JOIN #entry E ON E.RegisterKey = X.checkbook_register_id AND E.is_void = 0
JOIN #gl_journal J ON J.post_date = E.post_date
JOIN #side S ON S.DETAIL_ID = X.DETAIL_ID
UPDATE R SET cm_void_journal_pending = J.journal_id
FROM dbo.GL_CHECKBOOK_REGISTER R
JOIN #entry E ON E.RegisterKey = R.RegisterKey AND E.is_void = 1
JOIN #gl_journal J ON J.post_date = E.post_date
WHERE R.cm_void_journal_pending IS NULL AND R.cm_void_journal_posted IS NULL
SET @taken = @taken + @@ROWCOUNT
UPDATE X SET cm_void_journal_pending = J.journal_id
FROM dbo.GL_CHECKBOOK_REGISTER_DETAIL X
JOIN #entry E ON E.RegisterKey = X.checkbook_register_id AND E.is_void = 1
JOIN #gl_journal J ON J.post_date = E.post_date
IF @taken <> (SELECT COUNT(*) FROM #entry)
  THROW 50000, 'Someone else has just put these entries into a ledger batch.', 1
COMMIT TRANSACTION
SELECT @made AS batch_id
GO
