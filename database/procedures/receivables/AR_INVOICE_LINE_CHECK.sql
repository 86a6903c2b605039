IF OBJECT_ID('dbo.AR_INVOICE_LINE_CHECK', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_LINE_CHECK
GO
-- Refuses to change a line of an invoice that is void, written off, or would be booked into a closed period. Answers 1
-- then.
CREATE PROCEDURE dbo.AR_INVOICE_LINE_CHECK @document char(15), @line int, @date datetime AS
SET NOCOUNT ON
DECLARE @refusal nvarchar(200)
SELECT @refusal = CASE WHEN D.VoidDate IS NOT NULL OR L.VoidDate IS NOT NULL THEN 'This line is void already.' WHEN D.WriteOffAmount <> 0 AND D.IsWriteOffRecovered = 0 THEN 'This invoice was written off. Recover it first.'
  WHEN dbo.IsPeriodClosed(I.PRTaxGroupKey, @date, 'AR') = 1 THEN 'The receivables of that period are closed.' ELSE '' END
FROM dbo.AR_INVOICE_DETAIL L JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = L.DocumentKey JOIN dbo.AR_INVOICE I ON I.DocumentKey = L.DocumentKey WHERE L.DocumentKey = @document AND L.SequenceKey = @line
IF @refusal = '' RETURN 0
SET @refusal = ISNULL(@refusal, 'This line isn''t there any more.')
RAISERROR ('%s', 16, 1, @refusal)
RETURN 1
GO
