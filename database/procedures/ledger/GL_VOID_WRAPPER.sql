IF OBJECT_ID('dbo.GL_VOID_WRAPPER', 'P') IS NOT NULL DROP PROCEDURE dbo.GL_VOID_WRAPPER
GO
-- Voids (V) an entry of a checkbook, with the payment behind it, or deletes (D) one that was entered by hand and that
-- no ledger batch has taken. What the bank has paid already may be void, too: it comes back on a later statement.
CREATE PROCEDURE dbo.GL_VOID_WRAPPER @register int, @mode char(1), @date datetime, @comment nvarchar(100) = NULL AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @type nvarchar(2), @payment char(15), @payable int, @refusal nvarchar(200), @refused int
BEGIN TRANSACTION
SELECT @type = R.Type, @payable = R.AP_DOCUMENT_ID,
  @date = D.Day,
  @refusal =
    CASE
      WHEN R.IsVoid = 1 THEN 'This entry is already void.'
      WHEN @mode = 'D' AND R.ReconcileStatus = 'R' THEN 'This entry has been reconciled and can''t be changed.'
      WHEN R.Type = 'PR' THEN 'To void a payroll check, use Payroll Inquiry.'
      WHEN @mode = 'D' AND (R.Type <> 'M' OR R.cm_journal_pending > 0 OR R.cm_journal_posted > 0)
        THEN 'Only manual entries that are not in a ledger batch can be deleted. Void this entry instead.'
      WHEN @mode = 'V' AND R.Type = 'M' AND dbo.IsLedgerClosed('CM', R.RegisterKey, D.Day) = 1
        THEN 'The accounting period for this date is closed.'
      ELSE ''
    END
FROM dbo.GL_CHECKBOOK_REGISTER R WITH (UPDLOCK)
CROSS APPLY (SELECT CASE WHEN R.checkdate > @date THEN R.checkdate ELSE @date END AS Day) D
WHERE R.RegisterKey = @register
IF ISNULL(@refusal, 'x') <> ''
BEGIN
  COMMIT TRANSACTION
  SET @refusal = ISNULL(@refusal, 'This entry no longer exists.')
  RAISERROR ('%s', 16, 1, @refusal)
  RETURN
END
IF @mode = 'D'
BEGIN
  EXEC dbo.REGISTER_CHANGED @register, 'Deleted'
  DELETE dbo.BAI_IMPORT_FILE_REGISTER WHERE gl_checkbook_register_registerkey = @register
  DELETE dbo.GL_CHECKBOOK_REGISTER_DETAIL WHERE checkbook_register_id = @register
  DELETE dbo.GL_CHECKBOOK_REGISTER WHERE RegisterKey = @register
END
ELSE
BEGIN
  EXEC dbo.REGISTER_CHANGED @register, 'Void'
  -- A payment finds its own day and takes the entry along.
  IF @type = 'AR'
  BEGIN
    SELECT @payment = document_id FROM dbo.AR_PAYMENT WHERE checkbook_register_id = @register
    EXEC @refused = dbo.AR_PAYMENT_VOID @payment, @date
  END
  ELSE IF @type = 'AP' EXEC @refused = dbo.AP_PAYMENT_VOID @payable, @date
  ELSE UPDATE dbo.GL_CHECKBOOK_REGISTER SET IsVoid = 1, VoidDate = @date, VoidReconcileStatus = 'N'
  WHERE RegisterKey = @register
  IF ISNULL(@refused, 0) = 0 AND @comment > ''
    UPDATE dbo.GL_CHECKBOOK_REGISTER SET Memo = LEFT(ISNULL(NULLIF(Memo, '') + ' - ', '') + @comment, 100)
    WHERE RegisterKey = @register
END
COMMIT TRANSACTION
GO
