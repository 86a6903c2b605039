IF OBJECT_ID('dbo.GL_CHECK_VOID_ADJUST', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_CHECK_VOID_ADJUST
GO
-- Moves the day on which a paycheck became void, as long as no ledger batch has taken it.
CREATE PROCEDURE dbo.GL_CHECK_VOID_ADJUST @check int, @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @issued datetime, @day nvarchar(10), @taken int
BEGIN TRANSACTION
SELECT @issued = IssueDate FROM dbo.PRHist WITH (UPDLOCK) WHERE PRHistoryKey = @check AND VOIDDATETIME IS NOT NULL
SELECT @taken = COUNT(ISNULL(cm_void_journal_pending, cm_void_journal_posted))
FROM dbo.GL_CHECKBOOK_REGISTER WITH (UPDLOCK)
WHERE PRHistoryKey = @check
SELECT @taken = @taken + COUNT(CASE is_undo WHEN 1 THEN ISNULL(journal_pending, journal_posted) END)
FROM dbo.GL_SUBLEDGER WITH (UPDLOCK)
WHERE module = 'PR' AND source_key = RTRIM(@check)
IF @issued IS NULL OR @taken > 0
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This check is not void, or its void is already in a ledger batch.', 16, 1)
  RETURN
END
IF dbo.IsLedgerClosed('PR', @check, @date) = 1
  OR EXISTS (SELECT * FROM dbo.PRHist
    WHERE PRHistoryKey = @check AND dbo.IsPeriodClosed(PRTaxGroupKey, @date, 'PR') = 1)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('The payroll period for this date is closed. Please choose another date.', 16, 1)
  RETURN
END
IF EXISTS (SELECT * FROM dbo.PRHist
  WHERE PRHistoryKey = @check AND dbo.IsPeriodClosed(PRTaxGroupKey, VOIDDATETIME, 'PR') = 1)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('The payroll period of its void date is closed.', 16, 1)
  RETURN
END
IF @date < @issued
BEGIN
  COMMIT TRANSACTION
  SET @day = CONVERT(nvarchar(10), @issued, 101)
  RAISERROR ('This check was issued on %s. The void date can''t be before that date.', 16, 1, @day)
  RETURN
END
UPDATE dbo.PRHist SET VOIDDATETIME = @date WHERE PRHistoryKey = @check
UPDATE R SET VoidDate = @date
FROM dbo.GL_CHECKBOOK_REGISTER R
WHERE PRHistoryKey = @check
  AND RegisterKey = (SELECT MAX(RegisterKey) FROM dbo.GL_CHECKBOOK_REGISTER WHERE PRHistoryKey = @check AND IsVoid = 1)
UPDATE dbo.GL_SUBLEDGER SET post_date = CONVERT(date, @date)
WHERE module = 'PR' AND source_key = RTRIM(@check) AND is_undo = 1
COMMIT TRANSACTION
GO
