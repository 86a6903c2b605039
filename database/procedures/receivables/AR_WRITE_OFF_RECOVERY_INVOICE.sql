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
FROM (SELECT dbo.AgencyDay() AS Day UNION ALL SELECT Day FROM dbo.DOCUMENT_USE('AR', @document)) U
IF EXISTS (SELECT * FROM dbo.AR_DOCUMENT
  WHERE DocumentKey = @document AND dbo.IsPeriodClosed(tax_group, @date, 'AR') = 1)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('The current receivables period is closed.', 16, 1)
  RETURN
END
UPDATE dbo.AR_DOCUMENT SET AmountBalance = AmountBalance + WriteOffAmount, IsWriteOffRecovered = 1, PaidDate = NULL
WHERE DocumentKey = @document
SELECT @document AS DocumentKey, @date AS Day, posting_id, -SUM(Amount) AS Amount, Account, Subaccount INTO #let_off
FROM dbo.GL_SUBLEDGER
WHERE module = 'AR' AND source_key = @document AND posting_id IN ('AR-WRITEOFF', 'AR-UNDERPAY', 'AR-TERMS')
GROUP BY posting_id, Account, Subaccount
HAVING SUM(Amount) <> 0
EXEC dbo.AR_LEDGER_LET_OFF
EXEC dbo.DOCUMENT_CHANGED 'AR', @document, 'Write-off recovered'
EXEC dbo.AR_SUMMARY_REFRESH @profile
COMMIT TRANSACTION
GO
