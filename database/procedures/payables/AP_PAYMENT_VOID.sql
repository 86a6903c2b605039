IF OBJECT_ID('dbo.AP_PAYMENT_VOID', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_PAYMENT_VOID
GO
-- A payment to a vendor didn't arrive: its entry in the checkbook is void, and what it had paid is owed again.
CREATE PROCEDURE dbo.AP_PAYMENT_VOID @document int, @date datetime AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
IF NOT EXISTS (SELECT * FROM dbo.AP_DOCUMENT WHERE document_id = @document AND document_type IN ('PYC', 'PYM') AND VoidDate IS NULL)
BEGIN
  RAISERROR ('This payment is void already.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
SELECT @date = CASE WHEN document_date > @date THEN document_date ELSE @date END FROM dbo.AP_DOCUMENT WHERE document_id = @document
SELECT applied_document_id, SUM(Amount) AS Amount, SUM(discount_amount) AS Discount INTO #applied FROM dbo.AP_APPLY WHERE ISNULL(from_document_id, document_id) = @document GROUP BY applied_document_id HAVING SUM(Amount) <> 0 OR SUM(discount_amount) <> 0
INSERT INTO dbo.AP_APPLY (document_id, applied_date, applied_document_id, Amount, discount_amount) SELECT @document, @date, applied_document_id, -Amount, -Discount FROM #applied
UPDATE D SET Balance = D.Balance - A.Amount - A.Discount FROM dbo.AP_DOCUMENT D JOIN #applied A ON A.applied_document_id = D.document_id
UPDATE dbo.AP_DOCUMENT SET VoidDate = @date, Balance = 0 WHERE document_id = @document
UPDATE dbo.GL_CHECKBOOK_REGISTER SET IsVoid = 1, VoidDate = @date WHERE AP_DOCUMENT_ID = @document AND IsVoid = 0
SELECT 'AP' AS module, RTRIM(@document) AS source_key, @date AS post_date INTO #ledger_undo
EXEC dbo.GL_SUBLEDGER_UNDO
COMMIT TRANSACTION
GO
