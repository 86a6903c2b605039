IF OBJECT_ID('dbo.AR_INVOICE_VOID_ITEM', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_VOID_ITEM
GO
-- Voids one line of an approved invoice or memo. Without a date today, and never before the invoice.
CREATE PROCEDURE dbo.AR_INVOICE_VOID_ITEM @document char(15), @line int, @date datetime = NULL,
  @comment nvarchar(50) = NULL, @user nvarchar(36) = NULL AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @refused int
SELECT @document AS DocumentKey, @line AS SequenceKey, CONVERT(money, 0) AS Amount, ISNULL(@date, dbo.AgencyDay()) AS Day
INTO #line
BEGIN TRANSACTION
EXEC @refused = dbo.AR_INVOICE_LINE_CHECK
IF @refused = 0
BEGIN
  EXEC dbo.AR_INVOICE_VOID_LINES @comment
  UPDATE L
  SET IsRefused = 1
  FROM dbo.AR_INVOICE_DETAIL L
  JOIN dbo.AR_DOCUMENT R ON R.DocumentKey = L.DocumentKey AND R.VoidDate IS NULL -- the last line takes the invoice along
  WHERE L.DocumentKey = @document AND L.SequenceKey = @line
END
COMMIT TRANSACTION
GO
