IF OBJECT_ID('dbo.AR_PAYMENT_DEPOSIT', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_PAYMENT_DEPOSIT
GO
-- Deposits the payments that this connection has marked, and answers the key of the batch. Each has an entry of its own
-- in the checkbook, so that one that bounces can be taken back alone.
CREATE PROCEDURE dbo.AR_PAYMENT_DEPOSIT @date datetime AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON SET ARITHABORT ON
DECLARE @batch int, @refusal nvarchar(200)
SELECT @refusal =
  CASE
    WHEN COUNT(*) = 0 OR MAX(checkbook_register_id) > 0
      THEN 'Some of these payments have since been deposited. Please select again.'
    WHEN MAX(document_date) >= DATEADD(day, 1, @date)
      THEN 'One of these payments was received on ' + dbo.fmt_date(MAX(document_date))
        + ', after the deposit date. Please choose another date.'
    WHEN MAX(CONVERT(int, dbo.IsPeriodClosed(tax_group, @date, 'AR'))) = 1
      THEN 'The receivables period for this date is closed. Please choose another date.'
    WHEN MAX(CONVERT(int, dbo.IsPeriodClosed(dbo.CheckbookCompany(Checkbook), @date, 'GL'))) = 1
      THEN 'The ledger of the checkbook''s company is closed for this date. Please choose another date.'
  END
FROM dbo.AR_PAYMENT
WHERE checkout_spid = @@SPID
IF @refusal IS NOT NULL
BEGIN
  RAISERROR ('%s', 16, 1, @refusal)
  RETURN
END
SELECT * INTO #register_entry FROM dbo.REGISTER_ENTRY
SELECT * INTO #register_detail FROM dbo.REGISTER_DETAIL
BEGIN TRANSACTION
INSERT INTO dbo.Batch (Type, Status, Comment, CreateUser, PostedDateTime)
VALUES ('AR-DEPOSIT', 'C', 'Deposit of ' + dbo.fmt_date(@date), dbo.CurrentUserKey(), GETDATE())
SET @batch = SCOPE_IDENTITY()
INSERT INTO #register_entry (entry_id, CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Memo, Amount, BatchKey,
  TAX_GROUP, branch_id)
SELECT ROW_NUMBER() OVER (ORDER BY P.document_id), P.Checkbook, 'AR', @date, P.Check_Number, C.Customer_Name,
  RTRIM(P.document_id), P.Amount + P.amount_transfer, @batch, P.tax_group, K.BranchKey
FROM dbo.AR_PAYMENT P
JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = P.Checkbook
LEFT JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id
LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = B.CustomerKey
WHERE P.checkout_spid = @@SPID
INSERT INTO #register_detail (entry_id, branch_id, Amount, corporation, department)
SELECT E.entry_id, ISNULL(L.branch_id, E.branch_id), E.Amount, L.Corporation, L.Department
FROM #register_entry E
OUTER APPLY (SELECT MAX(branch_id) AS branch_id, MAX(Corporation) AS Corporation, -- where it waits since it came
    MAX(Department) AS Department
  FROM dbo.GL_SUBLEDGER
  WHERE module = 'AR' AND source_key = E.Memo AND posting_id = 'AR-UNDEPOSITED') L
EXEC dbo.GL_REGISTER_ADD
UPDATE P SET checkbook_register_id = E.RegisterKey, checkout_spid = NULL
FROM dbo.AR_PAYMENT P
JOIN #register_entry E ON E.Memo = RTRIM(P.document_id)
WHERE P.checkout_spid = @@SPID
COMMIT TRANSACTION
SELECT @batch AS BatchKey
GO
