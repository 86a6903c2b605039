IF OBJECT_ID('dbo.InvoiceText') IS NOT NULL DROP FUNCTION dbo.InvoiceText
GO
-- A text about an invoice: what stands in braces is filled in.
CREATE FUNCTION dbo.InvoiceText (@text nvarchar(max), @document char(15), @date datetime, @due datetime, @amount money,
  @customer nvarchar(103), @contact nvarchar(50)) RETURNS nvarchar(max) AS
BEGIN
  SET @text = REPLACE(REPLACE(@text, '{Invoice}', RTRIM(@document)), '{Date}',
    ISNULL(CONVERT(nvarchar(10), @date, 101), ''))
  SET @text = REPLACE(REPLACE(@text, '{DueDate}', ISNULL(CONVERT(nvarchar(10), @due, 101), '')), '{Amount}',
    CONVERT(nvarchar(20), @amount, 1))
  RETURN REPLACE(REPLACE(@text, '{Customer}', ISNULL(@customer, '')), '{Contact}',
    ISNULL(NULLIF(@contact, ''), ISNULL(@customer, '')))
END
GO
