IF OBJECT_ID('dbo.INVOICE_RANGESET', 'P') IS NOT NULL DROP PROCEDURE dbo.INVOICE_RANGESET
GO
-- Lets the invoices from @first to @last go out again. RECAST brings the lines of unpaid ones to the present bill rates
-- of their assignments first.
CREATE PROCEDURE dbo.INVOICE_RANGESET @mode nvarchar(10), @first char(15), @last char(15), @user nvarchar(36) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @print int, @document char(15), @line int, @units decimal(12,4), @rate money, @sales money, @tax money,
  @total money, @taxCode nvarchar(15), @discount money, @discountType nvarchar(10), @today datetime,
  @field1 nvarchar(50), @field2 nvarchar(50), @field3 nvarchar(50)
SET @today = CONVERT(date, GETDATE())
IF NOT EXISTS (SELECT * FROM dbo.AR_INVOICE I JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = I.DocumentKey
  WHERE I.DocumentKey BETWEEN @first AND @last AND D.VoidDate IS NULL)
BEGIN
  RAISERROR ('There are no invoices with these numbers.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
IF @mode = 'RECAST'
BEGIN
  DECLARE lines CURSOR LOCAL STATIC FOR
    SELECT L.DocumentKey, L.SequenceKey, L.Units, R.Rate, ROUND(L.Units * R.Rate, 2), L.TaxCode, L.DiscountAmount,
      L.discount_type, L.OAInvoiceField01Data, L.OAInvoiceField02Data, L.OAInvoiceField03Data
    FROM dbo.AR_INVOICE_DETAIL L
    JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = L.DocumentKey
    JOIN dbo.CodePayBill C ON C.Code = L.PayBillCode
    JOIN dbo.OrderAssignment A ON A.Assignment_ID = L.AssignmentKey
    CROSS APPLY (SELECT CASE C.EarningsType WHEN 'RG' THEN A.RateRGBill WHEN 'OT' THEN A.RateOTBill
      WHEN 'DT' THEN A.RateDTBill END AS Rate) R
    WHERE L.DocumentKey BETWEEN @first AND @last AND D.VoidDate IS NULL AND L.VoidDate IS NULL
      AND D.AmountBalance = D.Amount AND D.WriteOffAmount = 0 AND C.IsAmountOnly = 0 AND R.Rate > 0
      AND R.Rate <> L.UnitRate
  OPEN lines
  FETCH NEXT
  FROM lines INTO @document, @line, @units, @rate, @sales, @taxCode, @discount, @discountType, @field1, @field2, @field3
  WHILE @@FETCH_STATUS = 0
  BEGIN
    SELECT @tax = ISNULL((SELECT ROUND((@sales - @discount) * PercentRate / 100, 2) FROM dbo.CodeRMSalesTax
      WHERE Code = @taxCode AND Calculation = 'P'), 0), @total = @sales - @discount + @tax
    EXEC dbo.AR_INVOICE_ADJUST_ITEM @document, @line, @today, @units, @rate, @total, @sales, @tax, @taxCode, @discount,
      @discountType, @field1, @field2, @field3, @user
    FETCH NEXT
    FROM lines INTO @document, @line, @units, @rate, @sales, @taxCode, @discount, @discountType, @field1, @field2,
    @field3
  END
END
EXEC dbo.TAKE_NUMBERS 'INVOICE_PRINT', 1, @print OUTPUT
UPDATE I SET IsPrintNeeded = @print
FROM dbo.AR_INVOICE I
JOIN dbo.AR_DOCUMENT D ON D.DocumentKey = I.DocumentKey
WHERE I.DocumentKey BETWEEN @first AND @last AND D.VoidDate IS NULL
COMMIT TRANSACTION
GO
