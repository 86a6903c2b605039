IF OBJECT_ID('dbo.AR_WRITE_OFF_INVOICE', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_WRITE_OFF_INVOICE
GO
-- Gives up what a document still owes. @kind: WRITEOFF, or UNDERPAY for a few cents that a customer paid too little.
CREATE PROCEDURE dbo.AR_WRITE_OFF_INVOICE @document char(15), @kind nvarchar(10) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @amount money, @profile char(8), @date datetime
BEGIN TRANSACTION
SELECT @amount = AmountBalance, @profile = BillingProfileKey
FROM dbo.AR_DOCUMENT WITH (UPDLOCK)
WHERE DocumentKey = @document
  AND VoidDate IS NULL
  AND AmountBalance > 0
  AND LEFT(DocumentKey, 3) IN ('IVC', 'DRM', 'FIN')
IF @amount IS NULL
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This document has no open balance to write off.', 16, 1)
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
UPDATE dbo.AR_DOCUMENT
SET WriteOffAmount = CASE IsWriteOffRecovered WHEN 1 THEN 0 ELSE WriteOffAmount END + @amount, IsWriteOffRecovered = 0,
  AmountBalance = 0, PaidDate = @date
WHERE DocumentKey = @document
SELECT @document AS DocumentKey, @date AS Day,
  CASE @kind WHEN 'UNDERPAY' THEN 'AR-UNDERPAY' ELSE 'AR-WRITEOFF' END AS posting_id, @amount AS Amount,
  CONVERT(int, NULL) AS Account, CONVERT(int, NULL) AS Subaccount
INTO #let_off
EXEC dbo.AR_LEDGER_LET_OFF
EXEC dbo.DOCUMENT_CHANGED 'AR', @document, 'Written off'
EXEC dbo.AR_SUMMARY_REFRESH @profile
COMMIT TRANSACTION
GO
