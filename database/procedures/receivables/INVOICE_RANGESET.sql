IF OBJECT_ID('dbo.INVOICE_RANGESET', 'P') IS NOT NULL DROP PROCEDURE dbo.INVOICE_RANGESET
GO
-- Lets the invoices from @first to @last go out again, as far as the user may see them. RECAST: those whose lines it
-- brings to the present bill rates of their assignments.
CREATE PROCEDURE dbo.INVOICE_RANGESET @mode nvarchar(10), @first char(15), @last char(15), @user nvarchar(36) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @print int, @document char(15), @sequence int, @units decimal(12,4), @rate money, @sales money, @tax money,
  @total money, @taxCode nvarchar(15), @discount money, @discountType nvarchar(10), @today datetime, @refused int,
  @field1 nvarchar(50), @field2 nvarchar(50), @field3 nvarchar(50)
SET @today = dbo.AgencyDay()
SELECT S.DocumentKey
INTO #range
FROM dbo.INVOICE_SEEN S
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = S.DocumentKey
WHERE S.DocumentKey BETWEEN @first AND @last
  AND D.VoidDate IS NULL
  AND EXISTS (SELECT * FROM dbo.AR_INVOICE_DETAIL L WHERE L.DocumentKey = S.DocumentKey AND L.VoidDate IS NULL)
IF NOT EXISTS (SELECT * FROM #range)
BEGIN
  RAISERROR ('There are no invoices in this range.', 16, 1)
  RETURN
END
SELECT *
INTO #recast
FROM dbo.INVOICE_RECAST
WHERE @mode = 'RECAST' AND IsOpen = 1 AND DocumentKey IN (SELECT DocumentKey FROM #range)
SELECT DocumentKey, SequenceKey, Sales - DiscountAmount + Tax AS Amount, @today AS Day INTO #line FROM #recast
BEGIN TRANSACTION
EXEC @refused = dbo.AR_INVOICE_LINE_CHECK
IF @refused = 1
BEGIN
  COMMIT TRANSACTION
  RETURN
END
DROP TABLE #line

DECLARE lines CURSOR LOCAL STATIC FOR
  SELECT R.DocumentKey, R.SequenceKey, R.Units, R.Rate, R.Sales, R.Tax, R.Sales - R.DiscountAmount + R.Tax, L.TaxCode,
    R.DiscountAmount, L.discount_type, L.OAInvoiceField01Data, L.OAInvoiceField02Data, L.OAInvoiceField03Data
  FROM #recast R
  JOIN dbo.AR_INVOICE_DETAIL L ON L.DocumentKey = R.DocumentKey AND L.SequenceKey = R.SequenceKey
OPEN lines
FETCH NEXT FROM lines INTO @document, @sequence, @units, @rate, @sales, @tax, @total, @taxCode, @discount,
  @discountType, @field1, @field2, @field3
WHILE @@FETCH_STATUS = 0
BEGIN
  EXEC dbo.AR_INVOICE_ADJUST_ITEM @document, @sequence, @today, @units, @rate, @total, @sales, @tax, @taxCode,
    @discount, @discountType, @field1, @field2, @field3, @user
  FETCH NEXT FROM lines INTO @document, @sequence, @units, @rate, @sales, @tax, @total, @taxCode, @discount,
    @discountType, @field1, @field2, @field3
END
EXEC dbo.TAKE_NUMBERS 'INVOICE_PRINT', 1, @print OUTPUT
UPDATE dbo.AR_INVOICE
SET IsPrintNeeded = @print
WHERE DocumentKey IN (SELECT DocumentKey FROM #range)
  AND (@mode <> 'RECAST' OR DocumentKey IN (SELECT DocumentKey FROM #recast))
COMMIT TRANSACTION
GO
