IF OBJECT_ID('dbo.AR_PAYMENT_VOID', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_PAYMENT_VOID
GO
-- A deposited payment bounced: its entry in the checkbook is void, and what it had paid is open again.
CREATE PROCEDURE dbo.AR_PAYMENT_VOID @document char(15), @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @profile char(8), @register int
SELECT @profile = BillingProfileKey, @date = CASE WHEN DocumentDate > @date THEN DocumentDate ELSE @date END FROM dbo.AR_DOCUMENT WHERE DocumentKey = @document AND DocumentKey LIKE 'PMT%' AND VoidDate IS NULL
IF @profile IS NULL
BEGIN
  RAISERROR ('This payment is void already.', 16, 1)
  RETURN
END
SELECT @register = checkbook_register_id FROM dbo.AR_PAYMENT WHERE document_id = @document
IF @register IS NULL
BEGIN
  RAISERROR ('This payment hasn''t been deposited yet.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
UPDATE dbo.GL_CHECKBOOK_REGISTER SET IsVoid = 1, VoidDate = @date WHERE RegisterKey = @register
SELECT A.document_id, X.applied_document_id, -SUM(X.Amount) AS Amount, @date AS applied_date INTO #apply FROM dbo.AR_APPLY A JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey WHERE A.document_id = @document GROUP BY A.document_id, X.applied_document_id HAVING SUM(X.Amount) <> 0
EXEC dbo.AR_APPLY_POST NULL
UPDATE dbo.AR_DOCUMENT SET VoidDate = @date, AmountBalance = 0 WHERE DocumentKey = @document
SELECT 'AR' AS module, @document AS source_key, @date AS post_date INTO #ledger_undo
EXEC dbo.GL_SUBLEDGER_UNDO
EXEC dbo.AR_SUMMARY_REFRESH @profile
COMMIT TRANSACTION
GO
