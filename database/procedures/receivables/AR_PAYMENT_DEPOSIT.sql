IF OBJECT_ID('dbo.AR_PAYMENT_DEPOSIT', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_PAYMENT_DEPOSIT
GO
-- Deposits the payments that this connection has marked, and answers the key of the batch.
CREATE PROCEDURE dbo.AR_PAYMENT_DEPOSIT @date datetime AS
SET NOCOUNT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @batch int
IF NOT EXISTS (SELECT * FROM dbo.AR_PAYMENT WHERE checkout_spid = @@SPID) OR EXISTS (SELECT * FROM dbo.AR_PAYMENT WHERE checkout_spid = @@SPID AND checkbook_register_id IS NOT NULL)
BEGIN
  RAISERROR ('Some of these payments were deposited meanwhile. Please choose again.', 16, 1)
  RETURN
END
INSERT INTO dbo.Batch (Type, Status, Comment, CreateUser, PostedDateTime) VALUES ('AR-DEPOSIT', 'C', 'Deposit of ' + CONVERT(varchar(10), @date, 101), dbo.CurrentUserKey(), GETDATE())
SET @batch = SCOPE_IDENTITY()
INSERT INTO dbo.GL_CHECKBOOK_REGISTER (CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Memo, Amount, AmountOriginal, BatchKey, TAX_GROUP)
SELECT P.Checkbook, 'AR', @date, P.Check_Number, C.Customer_Name, RTRIM(P.document_id), P.Amount, P.Amount, @batch, P.tax_group
FROM dbo.AR_PAYMENT P LEFT JOIN dbo.CustomerBillingProfile B ON B.BillingProfileKey = P.primary_billing_id LEFT JOIN dbo.CustomerMaster C ON C.Customer_ID = B.CustomerKey
WHERE P.checkout_spid = @@SPID
UPDATE P SET checkbook_register_id = R.RegisterKey, checkout_spid = NULL
FROM dbo.AR_PAYMENT P JOIN dbo.GL_CHECKBOOK_REGISTER R ON R.BatchKey = @batch AND R.Memo = RTRIM(P.document_id) WHERE P.checkout_spid = @@SPID
SELECT @batch AS BatchKey
GO
