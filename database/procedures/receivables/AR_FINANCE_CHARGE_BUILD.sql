IF OBJECT_ID('dbo.AR_FINANCE_CHARGE_BUILD', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_FINANCE_CHARGE_BUILD
GO
-- Charges interest on what billing profiles owe after its due date, less what they have to their credit: the rate of a
-- year, divided by Korvel\Brevane\FinanceDivideRate, once for each of these periods. The charges wait in the batch; a
-- second run replaces them. Each is owed to the company that is owed most of what it is charged on, wherever the
-- profile's branch has moved since. It answers how many there are.
CREATE PROCEDURE dbo.AR_FINANCE_CHARGE_BUILD @batch int, @group nvarchar(15), @minimumCharge money,
  @minimumBalance money, @approve bit, @days int, @invoices bit, @memos bit, @charges bit AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @today datetime, @since datetime, @parts decimal(9,2), @count int, @first int
SET @today = dbo.AgencyDay()
SELECT @parts = TRY_CONVERT(decimal(9,2), ValueString)
FROM dbo.JexSysConfig
WHERE ConfigKey = 'Korvel\Brevane\FinanceDivideRate'
IF ISNULL(@parts, 0) <= 0 SET @parts = 12
-- Three quarters of a period: a month that ends on a Sunday is charged on the 1st, and the next one on its last day.
SET @since = DATEADD(day, -CONVERT(int, 274 / @parts), @today)
IF NOT EXISTS (SELECT * FROM dbo.Batch WHERE BatchKey = @batch AND Type = 'AR-FINANCECHG' AND Status = 'O')
BEGIN
  RAISERROR ('This batch of finance charges is no longer open.', 16, 1)
  RETURN
END
-- A colleague who calculates at the same time waits, and then finds these charges.
BEGIN TRANSACTION
EXEC sp_getapplock 'Finance charges', 'Exclusive', 'Transaction'
SELECT BillingProfileKey, SUM(Overdue) AS Overdue, ROUND(SUM(Overdue) * MAX(APR) / 100 / @parts, 2) AS Charge,
  MAX(Branch) AS Branch
INTO #overdue
FROM (SELECT D.BillingProfileKey, B.ProfitCenterKey AS Branch, B.FinanceChargeAPR AS APR,
    CASE
      WHEN D.DocumentKey LIKE 'CRM%' OR D.DocumentKey LIKE 'PMT%' THEN -D.AmountBalance
      WHEN DATEDIFF(day, D.DueDate, @today) >= CASE WHEN @days > 1 THEN @days ELSE 1 END
        AND (@invoices = 1 AND D.DocumentKey LIKE 'IVC%'
          OR @memos = 1 AND D.DocumentKey LIKE 'DRM%'
          OR @charges = 1 AND D.DocumentKey LIKE 'FIN%') THEN D.AmountBalance
      ELSE 0
    END AS Overdue
  FROM dbo.AR_DOCUMENT D
  JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = D.BillingProfileKey
  WHERE D.VoidDate IS NULL AND D.AmountBalance > 0 AND B.FinanceChargeAPR > 0) D
WHERE NOT EXISTS (SELECT * FROM dbo.AR_DOCUMENT F
    WHERE F.BillingProfileKey = D.BillingProfileKey
      AND F.DocumentKey LIKE 'FIN%'
      AND F.DocumentDate >= @since
      AND F.VoidDate IS NULL)
  AND NOT EXISTS (SELECT * FROM dbo.AR_PENDING_DEBIT_MEMO M
    WHERE M.billing_id = D.BillingProfileKey
      AND M.document_id LIKE 'FIN%'
      AND M.document_date >= @since
      AND M.batch_id <> @batch)
GROUP BY BillingProfileKey
SELECT U.*, C.tax_group, ROW_NUMBER() OVER (ORDER BY U.BillingProfileKey) AS Place
INTO #due
FROM #overdue U
CROSS APPLY (SELECT TOP 1 D.tax_group
  FROM dbo.AR_DOCUMENT D
  WHERE D.BillingProfileKey = U.BillingProfileKey AND D.VoidDate IS NULL AND D.DueDate < @today
    AND LEFT(D.DocumentKey, 3) NOT IN ('CRM', 'PMT')
  GROUP BY D.tax_group
  ORDER BY SUM(D.AmountBalance) DESC) C
WHERE (@group = '(ALL)' OR C.tax_group = @group) AND Overdue >= @minimumBalance
  AND Charge >= CASE WHEN @minimumCharge > 0.01 THEN @minimumCharge ELSE 0.01 END
SELECT @count = COUNT(*) FROM #due
DELETE dbo.AR_PENDING_DEBIT_MEMO_DETAIL
WHERE document_id IN (SELECT document_id FROM dbo.AR_PENDING_DEBIT_MEMO WHERE batch_id = @batch)
DELETE dbo.AR_PENDING_DEBIT_MEMO WHERE batch_id = @batch
IF @count > 0
BEGIN
  EXEC dbo.TAKE_NUMBERS 'AR_FINANCE_CHARGE', @count, @first OUTPUT
  INSERT INTO dbo.AR_PENDING_DEBIT_MEMO (document_id, batch_id, billing_id, document_date, Amount, Reference,
    tax_group)
  SELECT 'FIN' + RIGHT('00000000000' + CONVERT(nvarchar(12), @first + Place - 1), 12), @batch, BillingProfileKey,
    @today, Charge, 'Finance charge on ' + CONVERT(nvarchar(20), Overdue, 1), tax_group
  FROM #due
  INSERT INTO dbo.AR_PENDING_DEBIT_MEMO_DETAIL (document_id, branch_id, ar_amount, fin_amount)
  SELECT M.document_id, D.Branch, D.Charge, D.Charge
  FROM dbo.AR_PENDING_DEBIT_MEMO M
  JOIN #due D ON D.BillingProfileKey = M.billing_id
  WHERE M.batch_id = @batch
END
IF @approve = 1 EXEC dbo.AR_FINANCE_CHARGE_APPROVE @batch
COMMIT TRANSACTION
SELECT @count AS Charges
GO
