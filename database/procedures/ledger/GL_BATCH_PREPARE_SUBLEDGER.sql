IF OBJECT_ID('dbo.GL_BATCH_PREPARE_SUBLEDGER', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_BATCH_PREPARE_SUBLEDGER
GO
-- Makes a ledger batch of the lines of payroll (PR), receivables (AR) or payables (AP) that no other has taken: those
-- of a batch, or else of a company from one day to another. Answers its key, NULL when there is nothing to take.
CREATE PROCEDURE dbo.GL_BATCH_PREPARE_SUBLEDGER @module char(2), @group nvarchar(15), @start datetime, @end datetime,
  @description nvarchar(100), @source int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @batch int, @corporation int, @missing nvarchar(200)
BEGIN TRANSACTION
SELECT S.line_id, S.post_date, S.posting_id, S.is_open, S.Amount, S.Account, S.Subaccount,
  ISNULL(S.Corporation, (SELECT corporation FROM dbo.PR_TAX_GROUP WHERE PRTaxGroupKey = S.tax_group)) AS corporation,
  ISNULL(S.Department, (SELECT Department FROM dbo.CFG_BranchProfile WHERE Branch_ID = S.branch_id)) AS department
INTO #taken_line
FROM dbo.SUBLEDGER_ACCOUNT S WITH (UPDLOCK)
WHERE S.module = @module AND S.journal_pending IS NULL AND S.journal_posted IS NULL
  AND (@group IS NULL OR @group = '(ALL)' OR S.tax_group = @group)
  AND (S.batch_id = @source OR @source IS NULL AND S.post_date >= @start AND S.post_date < DATEADD(day, 1, @end))
-- Wages, deposits and bills whose cash the ledger has already go where that was taken from.
UPDATE L
SET Account = ISNULL(X.cm_dr_account, X.cm_cr_account), Subaccount = ISNULL(X.cm_dr_subaccount, X.cm_cr_subaccount),
  is_open = 0
FROM #taken_line L
JOIN dbo.GL_SUBLEDGER S ON S.line_id = L.line_id
JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.PRHistoryKey = TRY_CONVERT(int, S.source_key) AND R.IsVoid = 0
JOIN dbo.GL_CHECKBOOK_REGISTER_DETAIL X ON X.checkbook_register_id = R.RegisterKey AND X.branch_id = S.branch_id
WHERE L.is_open = 1 AND L.posting_id = 'PR-WAGES-CR' AND (X.cm_journal_pending > 0 OR X.cm_journal_posted > 0)
UPDATE L
SET Account = ISNULL(X.cm_dr_account, X.cm_cr_account), Subaccount = ISNULL(X.cm_dr_subaccount, X.cm_cr_subaccount),
  is_open = 0
FROM #taken_line L
JOIN dbo.GL_SUBLEDGER S ON S.line_id = L.line_id
JOIN dbo.AR_PAYMENT P ON P.document_id = CONVERT(char(15), S.source_key)
JOIN dbo.GL_CHECKBOOK_REGISTER_DETAIL X ON X.checkbook_register_id = P.checkbook_register_id
WHERE L.is_open = 1 AND L.posting_id = 'AR-UNDEPOSITED' AND (X.cm_journal_pending > 0 OR X.cm_journal_posted > 0)
UPDATE L
SET Account = ISNULL(X.cm_dr_account, X.cm_cr_account), Subaccount = ISNULL(X.cm_dr_subaccount, X.cm_cr_subaccount),
  is_open = 0
FROM #taken_line L
JOIN dbo.GL_SUBLEDGER S ON S.line_id = L.line_id
JOIN dbo.GL_CHECKBOOK_REGISTER_DETAIL X
  ON X.paid_document_id = TRY_CONVERT(int, S.source_key) AND X.branch_id = S.branch_id
JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.RegisterKey = X.checkbook_register_id AND R.IsVoid = 0
WHERE L.is_open = 1 AND L.posting_id = 'AP-PAYABLE' AND (X.cm_journal_pending > 0 OR X.cm_journal_posted > 0)
SELECT post_date, corporation, ISNULL(department, 0) AS department, Account, Subaccount, SUM(Amount) AS Amount,
  MIN(posting_id) AS posting_id, MAX(CASE is_open WHEN 1 THEN Account END) AS open_account
INTO #gl_line
FROM #taken_line
GROUP BY post_date, corporation, ISNULL(department, 0), Account, Subaccount
IF NOT EXISTS (SELECT * FROM #gl_line)
BEGIN
  COMMIT TRANSACTION
  SELECT CONVERT(int, NULL) AS batch_id
  RETURN
END
SELECT @missing =
    CASE
      WHEN MIN(CASE WHEN L.Account IS NULL THEN posting_id END) IS NOT NULL
        THEN 'The posting ' + MIN(CASE WHEN L.Account IS NULL THEN posting_id END)
          + ' has no account. Enter one in the posting defaults.'
      WHEN MIN(CASE WHEN corporation IS NULL THEN 1 END) = 1
        THEN 'The tax group ' + ISNULL(@group, '') + ' has no corporation.'
      WHEN MIN(C.Account) > 0
        THEN 'Account ' + RTRIM(MIN(C.Account))
          + ' doesn''t allow posting. Allow it in the chart of accounts, or enter a posting exception.'
    END,
  @corporation = MIN(corporation)
FROM #gl_line L
LEFT JOIN dbo.GL_ACCOUNT C ON C.Account = L.open_account AND C.Active = 0
IF @missing IS NULL
  AND EXISTS (SELECT corporation FROM #gl_line GROUP BY post_date, corporation HAVING SUM(Amount) <> 0)
  SELECT @missing = 'The posting ' + posting_id + ' has no account. Enter one in the posting defaults.'
  FROM dbo.GL_POSTING_DEFAULT
  WHERE posting_id = 'GL-CORP-TO-CORP' AND Account IS NULL
IF @missing IS NOT NULL
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('%s', 16, 1, @missing)
  RETURN
END
SET @description = ISNULL(NULLIF(@description, ''),
  CASE @module WHEN 'PR' THEN 'Payroll' WHEN 'AR' THEN 'Receivables' ELSE 'Payables' END
    + ISNULL(' batch ' + CONVERT(nvarchar(10), @source), ''))
CREATE TABLE #gl_journal (post_date datetime, journal_id int)
EXEC dbo.GL_BATCH_MAKE @module, @corporation, @description, @batch OUTPUT
UPDATE S SET journal_pending = J.journal_id, Account = L.Account, Subaccount = L.Subaccount
FROM dbo.GL_SUBLEDGER S
JOIN #taken_line L ON L.line_id = S.line_id
JOIN #gl_journal J ON J.post_date = L.post_date
WHERE S.journal_pending IS NULL AND S.journal_posted IS NULL
IF @@ROWCOUNT <> (SELECT COUNT(*) FROM #taken_line)
  THROW 50000, 'Someone else has just put these transactions into a ledger batch.', 1
COMMIT TRANSACTION
SELECT @batch AS batch_id
GO
