IF OBJECT_ID('dbo.InvoiceText') IS NOT NULL DROP FUNCTION dbo.InvoiceText
GO
-- A text about an invoice: what stands in braces is filled in.
CREATE FUNCTION dbo.InvoiceText (@text varchar(4096), @document char(15), @date datetime, @due datetime, @amount money, @customer varchar(103), @contact varchar(50)) RETURNS varchar(8000) AS
BEGIN
  SET @text = REPLACE(REPLACE(@text, '{Invoice}', RTRIM(@document)), '{Date}', ISNULL(CONVERT(varchar(10), @date, 101), ''))
  SET @text = REPLACE(REPLACE(@text, '{DueDate}', ISNULL(CONVERT(varchar(10), @due, 101), '')), '{Amount}', CONVERT(varchar(20), @amount, 1))
  RETURN REPLACE(REPLACE(@text, '{Customer}', ISNULL(@customer, '')), '{Contact}', ISNULL(NULLIF(@contact, ''), ISNULL(@customer, '')))
END
GO
