IF OBJECT_ID('dbo.AR_INVOICE_BUILD', 'P') IS NOT NULL DROP PROCEDURE dbo.AR_INVOICE_BUILD
GO
-- Builds the invoices of all timecard batches that this connection has checked out for billing, and answers the key of
-- their invoice batch. A billing profile gets one invoice, or several where it wants a break: for each week, person,
-- purchase order or invoice field. With @approve they are approved at once.
CREATE PROCEDURE dbo.AR_INVOICE_BUILD @date datetime, @approve bit = 0 AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
DECLARE @batch int, @invoices int, @credits int, @firstInvoice int, @firstCredit int, @missing nvarchar(300)
IF NOT EXISTS (SELECT * FROM dbo.AIM_Batch WHERE BillingStatus = '1' AND ApprovedForBillingSPID = @@SPID)
BEGIN
  RAISERROR ('You have no timecards checked out that are approved for billing.', 16, 1)
  RETURN
END
SELECT @missing = MAX('Order ' + T.OrderKey + ' has no billing profile. Please add one before billing its timecards.')
FROM dbo.AIM_Batch B
JOIN dbo.AIM_Timecard T ON T.BatchKey = B.BatchKey
JOIN dbo.AIM_TimecardDetail D ON D.TimecardKey = T.TimecardKey
JOIN dbo.OrderMaster O ON O.Order_ID = T.OrderKey
WHERE B.BillingStatus = '1'
  AND B.ApprovedForBillingSPID = @@SPID
  AND D.BillExtended <> 0
  AND NOT EXISTS (SELECT * FROM dbo.CustomerBillingProfile P WHERE P.BillingProfileKey = O.BillingProfileKey)
IF @missing IS NULL
  AND EXISTS (SELECT * FROM dbo.AIM_Batch B
    JOIN dbo.AIM_Timecard T ON T.BatchKey = B.BatchKey
    JOIN dbo.OrderMaster O ON O.Order_ID = T.OrderKey
    JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = O.BillingProfileKey
    WHERE B.BillingStatus = '1'
      AND B.ApprovedForBillingSPID = @@SPID
      AND dbo.IsPeriodClosed(P.PRTaxGroupKey, @date, 'AR') = 1)
  SET @missing = 'The receivables period for this date is closed. Please choose another date.'
IF @missing IS NOT NULL
BEGIN
  RAISERROR ('%s', 16, 1, @missing)
  RETURN
END

BEGIN TRANSACTION
INSERT INTO dbo.Batch (Type, Status, Comment, CreateUser)
VALUES ('INVOICE-BUILD', 'O', 'Invoices of ' + dbo.fmt_date(@date), dbo.CurrentUserKey())
SET @batch = SCOPE_IDENTITY()
UPDATE dbo.AIM_Batch SET BillingStatus = '600', InvoiceBatchKey = @batch
WHERE BillingStatus = '1' AND ApprovedForBillingSPID = @@SPID

-- Amounts become cents here, once for each line.
SELECT D.TimecardDetailKey, O.BillingProfileKey, O.branch_id, O.Division_ID, O.Order_ID, T.EmployeeKey, T.AssignmentKey,
  T.WeekEnding, D.PayBillCode, O.Billing_Code, D.BillUnits, D.BillRate,
  ROUND(D.BillExtended, 2) AS Sales, ROUND(D.discount_amount, 2) AS Discount, D.discount_type, D.Reference, T.PONumber,
  T.DocumentKey AS TargetKey,
  CASE WHEN C.IsSubjectSalesTax = 1 THEN ISNULL(NULLIF(O.TaxSchedule, ''), P.TaxSchedule) END AS TaxCode,
  CONVERT(money, 0) AS Tax, T.IsFormerTax,
  ISNULL(NULLIF(D.InvoiceField01Data, ''), T.InvoiceField01Data) AS Field1,
  ISNULL(NULLIF(D.InvoiceField02Data, ''), T.InvoiceField02Data) AS Field2,
  ISNULL(NULLIF(D.InvoiceField03Data, ''), T.InvoiceField03Data) AS Field3,
  COALESCE(NULLIF(O.Client_Job_Title, ''), NULLIF(O.Position_Title, ''), J.Billing_Description) AS JobTitle,
  CASE WHEN D.PayBillCode <> H.Regular THEN C.Description END AS Earnings, -- night hours have a rate of their own
  E.Last_name, E.First_name + ' ' + E.Last_name AS EmployeeName, P.InvoiceSortField1, P.InvoiceSortField2,
  P.InvoiceSortField3,
  CASE P.InvoiceIsSeparateWE WHEN 1 THEN T.WeekEnding END AS BreakWeek,
  CASE P.InvoiceIsOneTemp WHEN 1 THEN T.EmployeeKey END AS BreakPerson,
  CASE P.PurchaseOrderBreak WHEN 1 THEN ISNULL(T.PONumber, '') END AS BreakOrder
INTO #billed
FROM dbo.AIM_Batch B
JOIN dbo.AIM_Timecard T ON T.BatchKey = B.BatchKey
JOIN dbo.AIM_TimecardDetail D ON D.TimecardKey = T.TimecardKey
JOIN dbo.OrderMaster O ON O.Order_ID = T.OrderKey
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = O.BillingProfileKey
CROSS JOIN dbo.HourCodes H
LEFT JOIN dbo.EmployeeMaster E ON E.Employee_ID = T.EmployeeKey
LEFT JOIN dbo.CodePayBill C ON C.Code = D.PayBillCode
LEFT JOIN dbo.JobBillCode J ON J.Billing_Code = O.Billing_Code
WHERE B.InvoiceBatchKey = @batch
  AND D.BillExtended <> 0
  AND NOT EXISTS (SELECT * FROM dbo.AR_INVOICE_DETAIL X -- one line of the timecard was void, the others weren't
    WHERE X.TimecardDetailKey = D.TimecardDetailKey AND X.VoidDate IS NULL)
UPDATE L SET Tax = ROUND((L.Sales - L.Discount) * X.PercentRate / 100, 2)
FROM #billed L
JOIN dbo.CodeRMSalesTax X ON X.Code = L.TaxCode
WHERE X.Calculation = 'P' AND X.PercentRate <> 0 -- an imported exemption may have none
UPDATE L SET TaxCode = F.TaxCode, Tax = ROUND((L.Sales - L.Discount) * F.TaxAmount / F.Taxable, 2)
FROM #billed L
CROSS APPLY (SELECT TOP 1 TaxCode, TaxAmount, SLSAmount - DiscountAmount AS Taxable
  FROM dbo.AR_INVOICE_DETAIL
  WHERE TimecardDetailKey = L.TimecardDetailKey
  ORDER BY BatchKey DESC, SequenceKey DESC) F
WHERE L.IsFormerTax = 1 AND F.Taxable <> 0

SELECT L.*,
  DENSE_RANK() OVER (ORDER BY L.BillingProfileKey, L.TargetKey, L.BreakWeek, L.BreakPerson, L.BreakOrder,
    CASE P.InvoiceField01Break WHEN 1 THEN ISNULL(L.Field1, '') END,
    CASE P.InvoiceField02Break WHEN 1 THEN ISNULL(L.Field2, '') END,
    CASE P.InvoiceField03Break WHEN 1 THEN ISNULL(L.Field3, '') END) AS Invoice
INTO #grouped
FROM #billed L
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = L.BillingProfileKey
SELECT Invoice, MAX(BillingProfileKey) AS BillingProfileKey, SUM(Sales) AS Sales, SUM(Discount) AS Discount,
  SUM(Tax) AS Tax, MAX(TargetKey) AS TargetKey,
  CASE WHEN MIN(ISNULL(PONumber, '')) = MAX(ISNULL(PONumber, '')) THEN MAX(PONumber) END AS PurchaseOrder,
  ROW_NUMBER() OVER (PARTITION BY CASE WHEN SUM(Sales - Discount + Tax) < 0 THEN 1 ELSE 0 END
    ORDER BY Invoice) AS Place,
  CONVERT(char(15), '') AS DocumentKey
INTO #invoices
FROM #grouped
GROUP BY Invoice
SELECT @credits = SUM(CASE WHEN Sales - Discount + Tax < 0 THEN 1 ELSE 0 END), @invoices = COUNT(*) FROM #invoices
SET @invoices = @invoices - ISNULL(@credits, 0)
IF @invoices > 0 EXEC dbo.TAKE_NUMBERS 'AR_INVOICE', @invoices, @firstInvoice OUTPUT
IF @credits > 0 EXEC dbo.TAKE_NUMBERS 'AR_CREDIT_MEMO', @credits, @firstCredit OUTPUT
UPDATE #invoices
SET DocumentKey =
  CASE
    WHEN Sales - Discount + Tax < 0
      THEN 'CRM' + RIGHT('00000000000' + CONVERT(nvarchar(12), @firstCredit + Place - 1), 12)
    ELSE 'IVC' + RIGHT('00000000000' + CONVERT(nvarchar(12), @firstInvoice + Place - 1), 12)
  END

INSERT INTO dbo.AR_INVOICE (DocumentKey, BATCHKEY, BillingProfileKey, CustomerKey, PRTaxGroupKey, BPTemplateCode,
  BPContactName, BPName, BPAddress1, BPAddress2, BPCity, BPStateCode, BPPostalCode, PurchaseOrder, TermsCode,
  TermsDays, TermsPercent, DocumentDate, DueDate, Amount, SalesAmount, DiscountAmount, TaxAmount)
SELECT I.DocumentKey, @batch, P.BillingProfileKey, P.CustomerKey, P.PRTaxGroupKey, P.InvoiceFormat, P.ContactName,
  C.Customer_Name, P.Address1, P.Address2, P.City, P.StateCode, P.PostalCode, I.PurchaseOrder, P.CreditTerms,
  T.DiscountDays, CASE WHEN T.DiscountType = 'DAYS' AND T.DiscountCalc = 'PERCENT' THEN T.DiscountPercent ELSE 0 END,
  @date, DATEADD(day, ISNULL(T.DueDays, 0), @date), I.Sales - I.Discount + I.Tax, I.Sales, I.Discount, I.Tax
FROM #invoices I
JOIN dbo.CustomerBillingProfile P ON P.BillingProfileKey = I.BillingProfileKey
JOIN dbo.CustomerMaster C ON C.Customer_ID = P.CustomerKey
LEFT JOIN dbo.CodeRMPaymentTerms T ON T.Code = P.CreditTerms
-- The lines stand in the order that the profile wants; those of one person and week keep the order of the timecard.
INSERT INTO dbo.AR_INVOICE_DETAIL (DocumentKey, SequenceKey, BranchKey, TimecardDetailKey, EmployeeKey, EmployeeName,
  AssignmentKey, OrderKey, DivisionKey, WeekEnding, PayBillCode, JobBillCode, Description, Units, UnitRate,
  ARAmount, SLSAmount, DiscountAmount, TaxAmount, TaxCode, discount_type, Reference, OAInvoiceField01Data,
  OAInvoiceField02Data, OAInvoiceField03Data, AccountingDate, BatchKey, TaxableAmount, PurchaseOrder)
SELECT I.DocumentKey,
  ROW_NUMBER() OVER (PARTITION BY I.Invoice ORDER BY S.Sort1, S.Sort2, S.Sort3, L.TimecardDetailKey), L.branch_id,
  L.TimecardDetailKey, L.EmployeeKey, L.EmployeeName, L.AssignmentKey, L.Order_ID, L.Division_ID, L.WeekEnding,
  L.PayBillCode, L.Billing_Code, LEFT(COALESCE(L.JobTitle + ', ' + L.Earnings, L.JobTitle, L.Earnings), 100),
  L.BillUnits, L.BillRate, L.Sales - L.Discount + L.Tax, L.Sales, L.Discount, L.Tax, L.TaxCode, L.discount_type,
  L.Reference, L.Field1, L.Field2, L.Field3, @date, @batch,
  CASE WHEN L.Tax <> 0 THEN L.Sales - L.Discount ELSE 0 END, L.PONumber
FROM #grouped L JOIN #invoices I ON I.Invoice = L.Invoice
JOIN (SELECT TimecardDetailKey,
        CASE InvoiceSortField1 WHEN 'WE' THEN CONVERT(char(8), WeekEnding, 112) WHEN 'LN' THEN Last_name
        WHEN 'JOB' THEN JobTitle WHEN 'BR' THEN branch_id WHEN 'PO' THEN PONumber END AS Sort1,
        CASE InvoiceSortField2 WHEN 'WE' THEN CONVERT(char(8), WeekEnding, 112) WHEN 'LN' THEN Last_name
        WHEN 'JOB' THEN JobTitle WHEN 'BR' THEN branch_id WHEN 'PO' THEN PONumber END AS Sort2,
        CASE InvoiceSortField3 WHEN 'WE' THEN CONVERT(char(8), WeekEnding, 112) WHEN 'LN' THEN Last_name
        WHEN 'JOB' THEN JobTitle WHEN 'BR' THEN branch_id WHEN 'PO' THEN PONumber END AS Sort3
      FROM #billed) S ON S.TimecardDetailKey = L.TimecardDetailKey
-- A batch without anything to bill is finished.
IF NOT EXISTS (SELECT * FROM #invoices)
BEGIN
  UPDATE dbo.Batch SET Status = 'C' WHERE BatchKey = @batch
  UPDATE dbo.AIM_Batch SET BillingStatus = '700', ApprovedForBillingSPID = NULL WHERE InvoiceBatchKey = @batch
END
ELSE IF @approve = 1 EXEC dbo.AR_INVOICE_APPROVE @batch
COMMIT TRANSACTION
IF @approve = 1 AND dbo.ConfigYes('Korvel\Brevane\AutoPostGL\AR') = 1
BEGIN TRY
  EXEC dbo.AR_BATCH_TO_LEDGER @batch
END TRY
BEGIN CATCH
  SET @missing = 'The invoices are approved, but there is no ledger batch for them yet. ' + ERROR_MESSAGE()
  IF XACT_STATE() <> 0 ROLLBACK TRANSACTION
  RAISERROR ('%s', 16, 1, @missing)
  RETURN
END CATCH
SELECT @batch AS BatchKey
GO
