IF OBJECT_ID('dbo.JexAIM_CARD_WRITE', 'P') IS NOT NULL DROP PROCEDURE dbo.JexAIM_CARD_WRITE
GO
-- Writes one line of a timecard and answers the timecard's key; -1 makes a new timecard. Empty lines are not kept.
CREATE PROCEDURE dbo.JexAIM_CARD_WRITE @kind varchar(6), @timecard int, @line int, @batch int, @document varchar(10), @weekEnding datetime, @start datetime, @days int, @weeks int, @record char(8),
  @code varchar(10), @payUnits money, @payRate money, @payExtended money, @billUnits money, @billRate money, @billExtended money, @vendor char(8), @vendorUnits money, @vendorRate money, @vendorExtended money,
  @zero int, @discountType varchar(10), @discountAmount money, @invoice char(15), @reference varchar(50), @frequency varchar(10), @field1 varchar(50), @field2 varchar(50), @field3 varchar(50) AS
SET NOCOUNT ON
DECLARE @order char(8), @assignment char(8), @employee char(8), @purchaseOrder varchar(50)
IF EXISTS (SELECT * FROM dbo.AIM_Batch WHERE BatchKey = @batch AND (PayrollStatus = '700' OR BillingStatus = '700'))
BEGIN
  RAISERROR ('This batch was completed: its timecards can no longer be changed.', 16, 1)
  RETURN
END
IF @kind = 'CAREER'
  SELECT @order = O.Order_ID, @employee = C.Employee_ID, @purchaseOrder = O.PurchaseOrder FROM dbo.OrderMaster O LEFT JOIN dbo.OrderCareer C ON C.Order_ID = O.Order_ID WHERE O.Order_ID = @record
ELSE
  SELECT @order = A.Order_ID, @assignment = A.Assignment_ID, @employee = A.Employee_ID, @purchaseOrder = ISNULL(A.PurchaseOrder, O.PurchaseOrder)
  FROM dbo.OrderAssignment A JOIN dbo.OrderMaster O ON O.Order_ID = A.Order_ID WHERE A.Assignment_ID = @record
IF @timecard = -1
BEGIN
  INSERT INTO dbo.AIM_Timecard (BatchKey, DocumentNumber, PONumber, WeekEnding, StartDate, DaysWorked, WeeksWorked, AssignmentKey, OrderKey, EmployeeKey, Frequency, DocumentKey,
    InvoiceField01Data, InvoiceField02Data, InvoiceField03Data)
  VALUES (@batch, @document, @purchaseOrder, @weekEnding, @start, @days, @weeks, @assignment, @order, @employee, ISNULL(@frequency, 'W'), @invoice, @field1, @field2, @field3)
  SET @timecard = SCOPE_IDENTITY()
END
ELSE
  UPDATE dbo.AIM_Timecard SET DocumentNumber = @document, WeekEnding = @weekEnding, StartDate = @start, DaysWorked = @days, WeeksWorked = @weeks, AssignmentKey = @assignment, OrderKey = @order,
    EmployeeKey = @employee, Frequency = ISNULL(@frequency, 'W'), DocumentKey = @invoice, InvoiceField01Data = @field1, InvoiceField02Data = @field2, InvoiceField03Data = @field3
  WHERE TimecardKey = @timecard
-- On the timecard of a vendor the shown figures are the vendor's: the employee is not paid by the agency.
IF @vendor > '' SELECT @payUnits = 0, @payRate = 0, @payExtended = 0
DELETE dbo.AIM_TimecardDetail WHERE TimecardKey = @timecard AND (TimecardDetailKey = @line AND PayBillCode = @code OR @line <= 0 AND PayBillCode = @code)
  AND @payUnits = 0 AND @payExtended = 0 AND @billUnits = 0 AND @billExtended = 0 AND ISNULL(@vendorExtended, 0) = 0
IF @payUnits <> 0 OR @payExtended <> 0 OR @billUnits <> 0 OR @billExtended <> 0 OR ISNULL(@vendorExtended, 0) <> 0
BEGIN
  UPDATE dbo.AIM_TimecardDetail SET PayUnits = @payUnits, PayRate = @payRate, PayExtended = @payExtended, BillUnits = @billUnits, BillRate = @billRate, BillExtended = @billExtended, VendorKey = @vendor,
    VendorUnits = @vendorUnits, VendorRate = @vendorRate, VendorExtended = @vendorExtended, discount_type = @discountType, discount_amount = ISNULL(@discountAmount, 0), Reference = @reference,
    InvoiceField01Data = @field1, InvoiceField02Data = @field2, InvoiceField03Data = @field3
  WHERE TimecardKey = @timecard AND PayBillCode = @code AND (TimecardDetailKey = @line OR @line <= 0)
  IF @@ROWCOUNT = 0
    INSERT INTO dbo.AIM_TimecardDetail (TimecardKey, PayBillCode, PayUnits, PayRate, PayExtended, BillUnits, BillRate, BillExtended, VendorKey, VendorUnits, VendorRate, VendorExtended, discount_type,
      discount_amount, Reference, InvoiceField01Data, InvoiceField02Data, InvoiceField03Data)
    VALUES (@timecard, @code, @payUnits, @payRate, @payExtended, @billUnits, @billRate, @billExtended, @vendor, @vendorUnits, @vendorRate, @vendorExtended, @discountType,
      ISNULL(@discountAmount, 0), @reference, @field1, @field2, @field3)
END
SELECT @timecard AS TimecardKey
GO
