IF OBJECT_ID('dbo.AR_PENDING_PAYMENT_APPLY_ADD', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_PENDING_PAYMENT_APPLY_ADD
GO
-- Lets a pending payment pay a document, or more of it: never more than what other pending payments leave open.
CREATE PROCEDURE dbo.AR_PENDING_PAYMENT_APPLY_ADD @payment char(15), @document char(15), @amount money AS
SET NOCOUNT ON
DECLARE @open money
SELECT @open = AmountBalance - ISNULL((SELECT SUM(Amount) FROM dbo.AR_PENDING_PAYMENT_APPLY
  WHERE applied_document_id = @document), 0)
FROM dbo.AR_DOCUMENT
WHERE DocumentKey = @document AND VoidDate IS NULL
IF @amount > @open SET @amount = @open
IF ISNULL(@open, 0) <= 0 RETURN
UPDATE dbo.AR_PENDING_PAYMENT_APPLY SET Amount = Amount + @amount
WHERE document_id = @payment AND applied_document_id = @document
IF @@ROWCOUNT = 0
  INSERT INTO dbo.AR_PENDING_PAYMENT_APPLY (document_id, applied_document_id, Amount)
  VALUES (@payment, @document, @amount)
GO
