IF OBJECT_ID('dbo.AR_INVOICE_VOID_ITEM', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_VOID_ITEM
GO
-- Voids one line of an approved invoice. Without a date today, and never before the invoice.
CREATE PROCEDURE dbo.AR_INVOICE_VOID_ITEM @document char(15), @line int, @date datetime = NULL, @comment nvarchar(50) = NULL, @user nvarchar(36) = NULL AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @refused int, @profile char(8), @customer char(8)
SELECT @profile = BillingProfileKey, @customer = CustomerKey, @date = CASE WHEN DocumentDate > ISNULL(@date, GETDATE()) THEN DocumentDate ELSE CONVERT(date, ISNULL(@date, GETDATE())) END FROM dbo.AR_DOCUMENT WHERE DocumentKey = @document
EXEC @refused = dbo.AR_INVOICE_LINE_CHECK @document, @line, @date
IF @refused = 1 RETURN
BEGIN TRANSACTION
UPDATE dbo.AR_INVOICE_DETAIL SET VoidDate = @date, Reference = ISNULL(@comment, Reference) WHERE DocumentKey = @document AND SequenceKey = @line
SELECT @document AS DocumentKey INTO #invoiced
EXEC dbo.AR_INVOICE_CHANGED @date
EXEC dbo.CUSTOMER_PO_REFRESH NULL, @customer
EXEC dbo.AR_SUMMARY_REFRESH @profile
COMMIT TRANSACTION
GO
