IF OBJECT_ID('dbo.AR_FINANCE_CHARGE_BUILD', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_FINANCE_CHARGE_BUILD
GO
-- Charges interest on what billing profiles owe after its due date: the rate of a year, divided by
-- Korvel\Brevane\FinanceDivideRate. The charges wait in the batch; a second run replaces them.
CREATE PROCEDURE dbo.AR_FINANCE_CHARGE_BUILD @batch int, @group nvarchar(15), @minimumCharge money,
  @minimumBalance money, @approve bit, @days int, @invoices bit, @memos bit, @charges bit AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @today datetime, @parts decimal(9,2), @count int, @first int
SET @today = CONVERT(date, GETDATE())
SELECT @parts = TRY_CONVERT(decimal(9,2), ValueString)
FROM dbo.JexSysConfig
WHERE ConfigKey = 'Korvel\Brevane\FinanceDivideRate'
IF ISNULL(@parts, 0) <= 0 SET @parts = 12
IF NOT EXISTS (SELECT * FROM dbo.Batch WHERE BatchKey = @batch AND Type = 'AR-FINANCECHG' AND Status = 'O')
BEGIN
  RAISERROR ('This batch of finance charges is no longer open.', 16, 1)
  RETURN
END
SELECT D.BillingProfileKey, SUM(D.AmountBalance) AS Overdue,
  ROUND(SUM(D.AmountBalance) * MAX(B.FinanceChargeAPR) / 100 / @parts, 2) AS Charge, MAX(B.ProfitCenterKey) AS Branch,
  ROW_NUMBER() OVER (ORDER BY D.BillingProfileKey) AS Place
INTO #due
FROM dbo.AR_DOCUMENT D
JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = D.BillingProfileKey
WHERE D.VoidDate IS NULL
  AND D.AmountBalance > 0
  AND D.DueDate < @today
  AND DATEDIFF(day, D.DocumentDate, @today) >= @days
  AND (@group = '(ALL)' OR B.PRTaxGroupKey = @group)
  AND B.FinanceChargeAPR > 0
  AND (@invoices = 1 AND D.DocumentKey LIKE 'IVC%'
    OR @memos = 1 AND D.DocumentKey LIKE 'DRM%'
    OR @charges = 1 AND D.DocumentKey LIKE 'FIN%')
GROUP BY D.BillingProfileKey
HAVING SUM(D.AmountBalance) >= @minimumBalance
  AND ROUND(SUM(D.AmountBalance) * MAX(B.FinanceChargeAPR) / 100 / @parts, 2)
    >= CASE WHEN @minimumCharge > 0.01 THEN @minimumCharge ELSE 0.01 END
SELECT @count = COUNT(*) FROM #due

BEGIN TRANSACTION
DELETE dbo.AR_PENDING_DEBIT_MEMO_DETAIL
WHERE document_id IN (SELECT document_id FROM dbo.AR_PENDING_DEBIT_MEMO WHERE batch_id = @batch)
DELETE dbo.AR_PENDING_DEBIT_MEMO WHERE batch_id = @batch
IF @count > 0
BEGIN
  EXEC dbo.TAKE_NUMBERS 'AR_FINANCE_CHARGE', @count, @first OUTPUT
  INSERT INTO dbo.AR_PENDING_DEBIT_MEMO (document_id, batch_id, billing_id, document_date, Amount, Reference)
  SELECT 'FIN' + RIGHT('00000000000' + CONVERT(nvarchar(12), @first + Place - 1), 12), @batch, BillingProfileKey,
    @today, Charge, 'Finance charge on ' + CONVERT(nvarchar(20), Overdue, 1)
  FROM #due
  INSERT INTO dbo.AR_PENDING_DEBIT_MEMO_DETAIL (document_id, branch_id, ar_amount, fin_amount)
  SELECT M.document_id, D.Branch, D.Charge, D.Charge
  FROM dbo.AR_PENDING_DEBIT_MEMO M
  JOIN #due D ON D.BillingProfileKey = M.billing_id
  WHERE M.batch_id = @batch
END
IF @approve = 1 EXEC dbo.AR_FINANCE_CHARGE_APPROVE @batch
COMMIT TRANSACTION
GO
