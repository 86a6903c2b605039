IF OBJECT_ID('dbo.AR_INVOICE_ADJUST_ITEM', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_ADJUST_ITEM
GO
-- Voids a line of an approved invoice and puts one with other figures in its place, both on the accounting date.
CREATE PROCEDURE dbo.AR_INVOICE_ADJUST_ITEM @document char(15), @line int, @date datetime, @units decimal(12,4), @rate money, @total money, @sales money, @tax money, @taxCode nvarchar(15), @discount money, @discountType nvarchar(10),
  @field1 nvarchar(50), @field2 nvarchar(50), @field3 nvarchar(50), @user nvarchar(36) AS
SET NOCOUNT, ARITHABORT, XACT_ABORT ON
DECLARE @refused int, @profile char(8), @customer char(8)
SELECT @profile = BillingProfileKey, @customer = CustomerKey, @date = CASE WHEN DocumentDate > @date THEN DocumentDate ELSE @date END FROM dbo.AR_DOCUMENT WHERE DocumentKey = @document
EXEC @refused = dbo.AR_INVOICE_LINE_CHECK @document, @line, @date
IF @refused = 1 RETURN
IF @total <> @sales - @discount + @tax
BEGIN
  RAISERROR ('The amount of the line must be sales less discount plus tax.', 16, 1)
  RETURN
END
BEGIN TRANSACTION
INSERT INTO dbo.AR_INVOICE_DETAIL (DocumentKey, SequenceKey, BranchKey, TimecardDetailKey, EmployeeKey, EmployeeName, AssignmentKey, OrderKey, DivisionKey, WeekEnding, PayBillCode, JobBillCode, Description, Units, UnitRate,
  ARAmount, SLSAmount, DiscountAmount, TaxAmount, TaxCode, discount_type, Reference, OAInvoiceField01Data, OAInvoiceField02Data, OAInvoiceField03Data, AccountingDate, BatchKey, TaxableAmount, PurchaseOrder)
SELECT DocumentKey, (SELECT MAX(SequenceKey) + 1 FROM dbo.AR_INVOICE_DETAIL WHERE DocumentKey = @document), BranchKey, TimecardDetailKey, EmployeeKey, EmployeeName, AssignmentKey, OrderKey, DivisionKey, WeekEnding, PayBillCode, JobBillCode,
  Description, @units, @rate, @total, @sales, @discount, @tax, @taxCode, @discountType, Reference, @field1, @field2, @field3, @date, BatchKey, CASE WHEN @tax <> 0 THEN @sales - @discount ELSE 0 END, PurchaseOrder
FROM dbo.AR_INVOICE_DETAIL WHERE DocumentKey = @document AND SequenceKey = @line
UPDATE dbo.AR_INVOICE_DETAIL SET VoidDate = @date WHERE DocumentKey = @document AND SequenceKey = @line
SELECT @document AS DocumentKey INTO #invoiced
EXEC dbo.AR_INVOICE_CHANGED @date
EXEC dbo.CUSTOMER_PO_REFRESH NULL, @customer
EXEC dbo.AR_SUMMARY_REFRESH @profile
COMMIT TRANSACTION
GO
