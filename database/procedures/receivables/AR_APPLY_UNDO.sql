IF OBJECT_ID('dbo.AR_APPLY_UNDO', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_APPLY_UNDO
GO
-- What a payment or credit memo has paid of a document is owed again, and can be applied to the right one.
CREATE PROCEDURE dbo.AR_APPLY_UNDO @payment char(15), @document char(15) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @customer char(8), @what nvarchar(50)
BEGIN TRANSACTION
SELECT @customer = CustomerKey FROM dbo.AR_DOCUMENT WITH (UPDLOCK) WHERE DocumentKey = @document
SELECT A.document_id, X.applied_document_id, -SUM(X.Amount) AS Amount, dbo.AgencyDay() AS applied_date
INTO #apply
FROM dbo.AR_APPLY A
JOIN dbo.AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
WHERE A.document_id = @payment AND X.applied_document_id = @document
GROUP BY A.document_id, X.applied_document_id
HAVING SUM(X.Amount) <> 0
IF NOT EXISTS (SELECT * FROM #apply)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('This has been taken back already.', 16, 1)
  RETURN
END
IF EXISTS (SELECT *
  FROM #apply A
  JOIN dbo.AR_DOCUMENT D ON D.DocumentKey IN (A.document_id, A.applied_document_id)
  WHERE dbo.IsPeriodClosed(D.tax_group, A.applied_date, 'AR') = 1)
BEGIN
  COMMIT TRANSACTION
  RAISERROR ('The current receivables period is closed.', 16, 1)
  RETURN
END
EXEC dbo.AR_APPLY_POST NULL
EXEC dbo.AR_TERMS_DISCOUNT
SET @what = 'Taken back from ' + RTRIM(@document)
EXEC dbo.DOCUMENT_CHANGED 'AR', @payment, @what
EXEC dbo.CUSTOMER_PO_REFRESH NULL, @customer
EXEC dbo.AR_SUMMARY_REFRESH @payment = @payment
COMMIT TRANSACTION
GO
