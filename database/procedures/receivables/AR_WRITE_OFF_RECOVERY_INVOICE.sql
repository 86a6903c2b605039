IF OBJECT_ID('dbo.AR_WRITE_OFF_RECOVERY_INVOICE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_WRITE_OFF_RECOVERY_INVOICE
GO
-- What was written off is owed again, on the accounts that had taken it.
CREATE PROCEDURE dbo.AR_WRITE_OFF_RECOVERY_INVOICE @document char(15) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @profile char(8), @date datetime
BEGIN TRANSACTION
SELECT @profile = BillingProfileKey
FROM dbo.AR_DOCUMENT WITH (UPDLOCK)
WHERE DocumentKey = @document AND VoidDate IS NULL AND WriteOffAmount > 0 AND IsWriteOffRecovered = 0
IF @profile IS NULL
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This document has no write-off to recover.', 16, 1)
  RETURN
END
SELECT @date = CONVERT(date, MAX(Day))
FROM (SELECT GETDATE() AS Day UNION ALL SELECT Day FROM dbo.DOCUMENT_USE('AR', @document)) U
IF EXISTS (SELECT * FROM dbo.CustomerBillingProfile
  WHERE BillingProfileKey = @profile AND dbo.IsPeriodClosed(PRTaxGroupKey, @date, 'AR') = 1)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('The current receivables period is closed.', 16, 1)
  RETURN
END
UPDATE dbo.AR_DOCUMENT SET AmountBalance = AmountBalance + WriteOffAmount, IsWriteOffRecovered = 1, PaidDate = NULL
WHERE DocumentKey = @document
SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting,
  Amount, credit_account, credit_subaccount)
SELECT module, batch_id, source_key, tax_group, branch_id, @date, 'AR-RECEIVABLE', posting_id, SUM(Amount), Account,
  Subaccount
FROM dbo.GL_SUBLEDGER
WHERE module = 'AR' AND source_key = @document AND posting_id IN ('AR-WRITEOFF', 'AR-UNDERPAY', 'AR-TERMS')
GROUP BY module, batch_id, source_key, tax_group, branch_id, posting_id, Account, Subaccount
HAVING SUM(Amount) <> 0
EXEC dbo.GL_SUBLEDGER_ADD
EXEC dbo.AR_SUMMARY_REFRESH @profile
COMMIT TRANSACTION
GO
