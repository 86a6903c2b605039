IF OBJECT_ID('dbo.GL_CLOSE_YEAR', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_CLOSE_YEAR
GO
-- Closes a company's fiscal year: a ledger batch on its last day moves what is left on the accounts of income and
-- expense to retained earnings. It can run again when something was posted into the year later.
CREATE PROCEDURE dbo.GL_CLOSE_YEAR @corporation int, @year int, @account int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @end datetime, @batch int, @old int, @description nvarchar(100)
SELECT @end = CONVERT(date, MAX(End_Date)) FROM dbo.GL_PERIOD WHERE Corporation = @corporation AND fiscal_year = @year
IF @end IS NULL
BEGIN
  RAISERROR ('This fiscal year has no periods.', 16, 1)
  RETURN
END
IF NOT EXISTS (SELECT * FROM dbo.GL_ACCOUNT WHERE Account = @account)
BEGIN
  RAISERROR ('Please choose the retained earnings account.', 16, 1)
  RETURN
END
SET @description = 'Year-end close ' + CONVERT(nvarchar(4), @year)
IF EXISTS (SELECT * FROM dbo.GL_PENDING_BATCH
  WHERE Source = 'CLOSE' AND Corporation = @corporation AND Description <> @description)
BEGIN
  RAISERROR ('The year-end close of another year has not been posted for this corporation. Post or delete it first.',
    16, 1)
  RETURN
END
BEGIN TRANSACTION
UPDATE dbo.GL_CORPORATION SET Description = Description WHERE Corporation = @corporation -- one after the other
SELECT @old = MAX(batch_id)
FROM dbo.GL_PENDING_BATCH
WHERE Source = 'CLOSE' AND Corporation = @corporation AND Description = @description
IF @old IS NOT NULL EXEC dbo.GL_PENDING_BATCH_DELETE @old
SELECT @end AS post_date, @corporation AS corporation, Department AS department, Account, Subaccount, Amount
INTO #gl_line
FROM dbo.LeftAtYearEnd(@corporation, @end)
IF EXISTS (SELECT * FROM #gl_line)
BEGIN
  INSERT INTO #gl_line (post_date, corporation, department, Account, Subaccount, Amount)
  SELECT @end, @corporation, department, @account, 0, -SUM(Amount)
  FROM #gl_line
  GROUP BY department
  CREATE TABLE #gl_journal (post_date datetime, journal_id int)
  EXEC dbo.GL_BATCH_MAKE 'CLOSE', @corporation, @description, @batch OUTPUT
END
COMMIT TRANSACTION
SELECT @batch AS batch_id
GO
