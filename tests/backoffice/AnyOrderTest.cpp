// What an agency does with its money and takes back, in any order, or two people at the same moment: the rules of money
// hold afterwards.
//
// Each play begins with the same agency and takes a few steps by chance. A step takes one of the records that its
// screen would offer, the newest first; being refused is an answer as well. A play that breaks a rule is played again
// to find the step that did it. "KORVEL_PLAYS=10000 ./test -R AnyOrder" plays more than the usual few hundred.
#include "payroll/PayrollTest.h"
#include "support/Steps.h"

#include <QRegularExpression>
#include <random>
#include <thread>

namespace
{
constexpr char VendorsAndBranches[] = R"(
SELECT V.Vendor_ID AS vendor, B.Branch_ID AS branch, B.PRTaxGroupKey AS company, K.CheckbookKey AS checkbook
FROM (SELECT TOP 2 Vendor_ID FROM VendorAffiliated ORDER BY Vendor_ID) V
CROSS JOIN CFG_BranchProfile B
JOIN GL_CHECKBOOK K ON K.CheckbookKey LIKE 'O%'
WHERE B.Branch_ID IN ('PEO', 'OAK'))";

const Step Steps[] = {
    // ---- Customers
    {"Build invoices", "SELECT TOP 1 BatchKey AS timecards FROM AIM_Batch WHERE BillingStatus IN ('0', '1')", R"(
UPDATE AIM_Batch SET BillingStatus = '1', ApprovedForBillingSPID = @@SPID WHERE BatchKey = @timecards
EXEC AR_INVOICE_BUILD @day, 0)"},

    {"Approve invoices", "SELECT BatchKey AS batch FROM Batch WHERE Type = 'INVOICE-BUILD' AND Status = 'O'",
     "EXEC AR_INVOICE_APPROVE @batch"},

    {"Reject invoices", "SELECT BatchKey AS batch FROM Batch WHERE Type = 'INVOICE-BUILD' AND Status = 'O'",
     "EXEC AR_INVOICE_REJECT @batch"},

    {"Enter a payment", R"(
SELECT TOP 24 D.DocumentKey AS document, P.BillingProfileKey AS payer, ROUND(D.AmountBalance * S.Part, 2) AS applied,
  ROUND(D.AmountBalance * S.Part, 2) + S.Rest AS amount, K.CheckbookKey AS checkbook
FROM AR_DOCUMENT D
CROSS JOIN GL_CHECKBOOK K
JOIN CustomerBillingProfile P ON P.CustomerKey = D.CustomerKey OR P.BillingProfileKey = '00000002' -- pays for others
CROSS JOIN (SELECT 1 AS Part, 0 AS Rest UNION ALL SELECT 0.4, 0 UNION ALL SELECT 1, 50) S
WHERE LEFT(D.DocumentKey, 3) IN ('IVC', 'DRM', 'FIN') AND D.AmountBalance > 1
ORDER BY D.DocumentKey DESC)",
     R"(
DECLARE @new int, @number int, @key char(15)
EXEC BATCH_ADD_OUTPUT NULL, 'AR-PAYMENT', 'Any order', @new OUTPUT
EXEC TAKE_NUMBERS 'AR_PAYMENT', 1, @number OUTPUT
SET @key = 'PMT' + RIGHT('00000000000' + RTRIM(@number), 12)
INSERT INTO AR_PENDING_PAYMENT (document_id, primary_billing_id, document_date, Amount, Checkbook, PAYMENT_METHOD, batch_id)
VALUES (@key, @payer, @day, @amount, @checkbook, 'CK', @new)
INSERT INTO AR_PENDING_PAYMENT_APPLY (document_id, applied_document_id, Amount) VALUES (@key, @document, @applied))"},

    {"Pay two invoices less their discounts", R"(
SELECT TOP 5 A.DocumentKey AS one, B.DocumentKey AS other, P.BillingProfileKey AS payer, A.AmountBalance AS first,
  B.AmountBalance - ROUND((A.AmountBalance + B.AmountBalance) * 0.02, 2) AS second
FROM AR_DOCUMENT A
JOIN AR_DOCUMENT B ON B.CustomerKey = A.CustomerKey AND B.DocumentKey > A.DocumentKey AND B.DocumentKey LIKE 'IVC%'
JOIN CustomerBillingProfile P ON P.BillingProfileKey = A.BillingProfileKey
WHERE A.DocumentKey LIKE 'IVC%' AND A.AmountBalance > 500 AND B.AmountBalance > 500
ORDER BY B.DocumentKey DESC, A.DocumentKey DESC)",
     R"(
DECLARE @new int, @number int, @key char(15)
EXEC BATCH_ADD_OUTPUT NULL, 'AR-PAYMENT', 'Any order', @new OUTPUT
EXEC TAKE_NUMBERS 'AR_PAYMENT', 1, @number OUTPUT
SET @key = 'PMT' + RIGHT('00000000000' + RTRIM(@number), 12)
INSERT INTO AR_PENDING_PAYMENT (document_id, primary_billing_id, document_date, Amount, Checkbook, PAYMENT_METHOD, batch_id)
VALUES (@key, @payer, @day, @first + @second, 'OPERATING', 'CK', @new)
INSERT INTO AR_PENDING_PAYMENT_APPLY (document_id, applied_document_id, Amount)
VALUES (@key, @one, @first), (@key, @other, @second)
EXEC AR_PAYMENT_APPROVE @new)"},

    {"Move a branch with its customers to another company", R"(
SELECT Branch_ID AS branch, G.PRTaxGroupKey AS company
FROM CFG_BranchProfile
CROSS JOIN PR_TAX_GROUP G)",
     R"(
UPDATE CFG_BranchProfile SET PRTaxGroupKey = @company WHERE Branch_ID = @branch
UPDATE CustomerBillingProfile SET PRTaxGroupKey = @company WHERE ProfitCenterKey = @branch)"},

    {"Apply cash or a credit", R"(
SELECT TOP 8 P.DocumentKey AS payer, D.DocumentKey AS document,
  CASE WHEN P.AmountBalance < D.AmountBalance THEN P.AmountBalance ELSE D.AmountBalance END AS amount
FROM AR_DOCUMENT P
JOIN AR_DOCUMENT D ON D.CustomerKey = P.CustomerKey AND LEFT(D.DocumentKey, 3) IN ('IVC', 'DRM', 'FIN')
  AND D.AmountBalance > 0
WHERE LEFT(P.DocumentKey, 3) IN ('PMT', 'CRM') AND P.AmountBalance > 0
ORDER BY P.DocumentKey DESC, D.DocumentKey DESC)",
     R"(
DECLARE @new int
EXEC BATCH_ADD_OUTPUT NULL, 'AR-APPLY', 'Any order', @new OUTPUT
INSERT INTO AR_PENDING_APPLY (batch_id, document_id, applied_date) VALUES (@new, @payer, @day)
INSERT INTO AR_PENDING_APPLY_DETAIL (apply_id, applied_document_id, Amount) VALUES (SCOPE_IDENTITY(), @document, @amount))"},

    {"Take back what was applied", R"(
SELECT TOP 8 A.document_id AS payer, X.applied_document_id AS document
FROM AR_APPLY A
JOIN AR_APPLY_DETAIL X ON X.apply_id = A.DetailKey
GROUP BY A.document_id, X.applied_document_id
HAVING SUM(X.Amount) > 0
ORDER BY A.document_id DESC)",
     "EXEC AR_APPLY_UNDO @payer, @document"},

    {"Enter a credit memo", "SELECT TOP 3 BillingProfileKey AS profile FROM AR_DOCUMENT ORDER BY DocumentKey DESC", R"(
DECLARE @new int, @number int, @key char(15)
EXEC BATCH_ADD_OUTPUT NULL, 'AR-CREDIT', 'Any order', @new OUTPUT
EXEC TAKE_NUMBERS 'AR_CREDIT_MEMO', 1, @number OUTPUT
SET @key = 'CRM' + RIGHT('00000000000' + RTRIM(@number), 12)
INSERT INTO AR_PENDING_CREDIT_MEMO (document_id, batch_id, billing_id, document_date, Amount)
VALUES (@key, @new, @profile, @day, 300)
INSERT INTO AR_PENDING_CREDIT_MEMO_DETAIL (document_id, branch_id, ar_amount, sls_amount)
VALUES (@key, 'PEO', 100, 100), (@key, 'SPR', 200, 200))"},

    {"Enter a debit memo", "SELECT TOP 3 BillingProfileKey AS profile FROM AR_DOCUMENT ORDER BY DocumentKey DESC", R"(
DECLARE @new int, @number int, @key char(15)
EXEC BATCH_ADD_OUTPUT NULL, 'AR-DEBIT', 'Any order', @new OUTPUT
EXEC TAKE_NUMBERS 'AR_DEBIT_MEMO', 1, @number OUTPUT
SET @key = 'DRM' + RIGHT('00000000000' + RTRIM(@number), 12)
INSERT INTO AR_PENDING_DEBIT_MEMO (document_id, batch_id, billing_id, document_date, Amount)
VALUES (@key, @new, @profile, @day, 90)
INSERT INTO AR_PENDING_DEBIT_MEMO_DETAIL (document_id, branch_id, ar_amount, sls_amount, fin_amount)
VALUES (@key, 'PEO', 40, 40, 0), (@key, 'SPR', 50, 30, 20))"},

    {"Charge interest", "SELECT Approve AS approve FROM (SELECT 0 AS Approve UNION ALL SELECT 1) A", R"(
DECLARE @new int
UPDATE CustomerBillingProfile SET FinanceChargeAPR = 18
EXEC BATCH_ADD_OUTPUT NULL, 'AR-FINANCECHG', 'Any order', @new OUTPUT
EXEC AR_FINANCE_CHARGE_BUILD @new, '(ALL)', 1, 0, @approve, 0, 1, 1, 1)"},

    {"Approve a batch", R"(
SELECT TOP 5 BatchKey AS batch, CASE Type WHEN 'AR-PAYMENT' THEN 'AR_PAYMENT_APPROVE' WHEN 'AR-APPLY' THEN 'AR_APPLY_APPROVE'
  WHEN 'AR-CREDIT' THEN 'AR_CREDIT_MEMO_APPROVE' WHEN 'AR-DEBIT' THEN 'AR_DEBIT_MEMO_APPROVE'
  WHEN 'AR-FINANCECHG' THEN 'AR_FINANCE_CHARGE_APPROVE' ELSE 'AP_BATCH_APPROVE' END AS approval
FROM Batch
WHERE Status = 'O' AND LEFT(Type, 2) IN ('AR', 'AP')
ORDER BY BatchKey DESC)",
     "EXEC @approval @batch"},

    {"Delete a batch", R"(
SELECT TOP 5 BatchKey AS batch, LEFT(Type, 2) + '_BATCH_DELETE' AS deletion
FROM Batch
WHERE Status IN ('O', 'A') AND LEFT(Type, 2) IN ('AR', 'AP')
ORDER BY BatchKey DESC)",
     "EXEC @deletion @batch"},

    {"Void an invoice", R"(
SELECT TOP 5 DocumentKey AS document
FROM AR_DOCUMENT
WHERE LEFT(DocumentKey, 3) <> 'PMT' AND VoidDate IS NULL
ORDER BY BatchKey DESC, DocumentKey)",
     "EXEC AR_INVOICE_VOID @document"},

    {"Bill its hours again", "SELECT DocumentKey AS document FROM AR_DOCUMENT WHERE VoidDate IS NOT NULL",
     "EXEC AR_BILL_AGAIN @document"},

    {"Void a line", R"(
SELECT TOP 8 L.DocumentKey AS document, L.SequenceKey AS line
FROM AR_INVOICE_DETAIL L
JOIN AR_DOCUMENT D ON D.DocumentKey = L.DocumentKey
WHERE D.VoidDate IS NULL AND L.VoidDate IS NULL
ORDER BY D.BatchKey DESC, L.ARAmount)",
     "EXEC AR_INVOICE_VOID_ITEM @document, @line, @day, NULL, 'RUTH'"},

    {"Adjust a line", R"(
SELECT TOP 8 L.DocumentKey AS document, L.SequenceKey AS line, L.Units * F.Part AS units, L.UnitRate AS rate,
  ROUND(L.Units * F.Part * L.UnitRate, 2) AS amount
FROM AR_INVOICE_DETAIL L
JOIN AR_DOCUMENT D ON D.DocumentKey = L.DocumentKey
CROSS JOIN (SELECT 0.5 AS Part UNION ALL SELECT 2 UNION ALL SELECT -0.25) F
WHERE D.VoidDate IS NULL AND L.VoidDate IS NULL
ORDER BY D.BatchKey DESC, L.ARAmount, F.Part)",
     R"(
EXEC AR_INVOICE_ADJUST_ITEM @document, @line, @day, @units, @rate, @amount, @amount, 0, NULL, 0, NULL, NULL, NULL, NULL,
  'RUTH')"},

    {"Recast an invoice", "SELECT TOP 8 DocumentKey AS document FROM AR_INVOICE ORDER BY DocumentKey DESC", R"(
UPDATE OrderAssignment SET RateRGBill = RateRGBill + 1
EXEC INVOICE_RANGESET 'RECAST', @document, @document, 'RUTH')"},

    {"Write off", R"(
SELECT TOP 5 DocumentKey AS document
FROM AR_DOCUMENT
WHERE DocumentKey LIKE 'IVC%' AND AmountBalance > 0
ORDER BY DocumentKey DESC)",
     "EXEC AR_WRITE_OFF_INVOICE @document, 'WRITEOFF'"},

    {"Recover it",
     "SELECT DocumentKey AS document FROM AR_DOCUMENT WHERE WriteOffAmount > 0 AND IsWriteOffRecovered = 0",
     "EXEC AR_WRITE_OFF_RECOVERY_INVOICE @document"},

    {"Deposit all payments", "SELECT TOP 1 1 AS any_payment FROM AR_PAYMENT WHERE checkbook_register_id IS NULL", R"(
UPDATE AR_PAYMENT SET checkout_spid = @@SPID WHERE checkbook_register_id IS NULL
EXEC AR_PAYMENT_DEPOSIT @day)"},

    // ---- Vendors
    {"Enter a bill with a discount", VendorsAndBranches, R"(
DECLARE @new int
EXEC BATCH_ADD_OUTPUT NULL, 'AP-INVOICE', 'Any order', @new OUTPUT
INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, branch_id, due_date,
  discount_date, discount_amount)
VALUES (@new, @vendor, 'INV', @day, 100, @company, @branch, @day, CONVERT(date, GETDATE() + 3), 98)
INSERT INTO AP_PENDING_DOCUMENT_DETAIL (document_id, branch_id, Amount) VALUES (SCOPE_IDENTITY(), @branch, 100)
EXEC AP_BATCH_APPROVE @new)"},

    {"Enter a bill of two branches", "SELECT TOP 2 Vendor_ID AS vendor FROM VendorAffiliated ORDER BY Vendor_ID", R"(
DECLARE @new int, @bill int
EXEC BATCH_ADD_OUTPUT NULL, 'AP-INVOICE', 'Any order', @new OUTPUT
INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, branch_id,
  due_date)
VALUES (@new, @vendor, 'INV', @day, 100, 'LARK', 'PEO', @day)
SET @bill = SCOPE_IDENTITY()
INSERT INTO AP_PENDING_DOCUMENT_DETAIL (document_id, branch_id, Amount)
VALUES (@bill, 'PEO', 33.33), (@bill, 'CHA', 66.67)
EXEC AP_BATCH_APPROVE @new)"},

    {"Pay a vendor by hand", VendorsAndBranches, R"(
DECLARE @new int
EXEC BATCH_ADD_OUTPUT NULL, 'AP-PAY-MANUAL', 'Any order', @new OUTPUT
INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, branch_id,
  pay_checkbook, document_number)
VALUES (@new, @vendor, 'PYM', @day, -98, @company, @branch, @checkbook, RTRIM(7000 + @new))
EXEC AP_BATCH_APPROVE @new)"},

    {"Enter a vendor's credit", VendorsAndBranches, R"(
DECLARE @new int
EXEC BATCH_ADD_OUTPUT NULL, 'AP-INVOICE', 'Any order', @new OUTPUT
INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, branch_id, due_date)
VALUES (@new, @vendor, 'CRM', @day, -30.01, @company, @branch, @day)
INSERT INTO AP_PENDING_DOCUMENT_DETAIL (document_id, branch_id, Amount) VALUES (SCOPE_IDENTITY(), @branch, -30.01)
EXEC AP_BATCH_APPROVE @new)"},

    {"Pay a vendor's bills of all companies by one check", R"(
SELECT D.Vendor_ID AS vendor, K.CheckbookKey AS checkbook, G.PRTaxGroupKey AS company, SUM(D.Balance) AS amount
FROM AP_DOCUMENT D
JOIN GL_CHECKBOOK K ON K.CheckbookKey LIKE 'O%'
CROSS JOIN PR_TAX_GROUP G
WHERE D.Balance > 0
GROUP BY D.Vendor_ID, K.CheckbookKey, G.PRTaxGroupKey
HAVING COUNT(*) > 1)",
     R"(
DECLARE @new int, @payment int
EXEC BATCH_ADD_OUTPUT NULL, 'AP-PAY-MANUAL', 'Any order', @new OUTPUT
INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, branch_id,
  pay_checkbook, document_number)
VALUES (@new, @vendor, 'PYM', @day, -@amount, @company, 'PEO', @checkbook, RTRIM(8000 + @new))
SET @payment = SCOPE_IDENTITY()
INSERT INTO AP_PENDING_APPLY (batch_id, document_id, applied_date, applied_document_id, Amount)
SELECT @new, @payment, @day, document_id, -Balance
FROM AP_DOCUMENT
WHERE Vendor_ID = @vendor AND Balance > 0
EXEC AP_BATCH_APPROVE @new)"},

    {"Apply that payment", R"(
SELECT TOP 5 P.document_id AS payment, D.document_id AS bill, P.Balance AS amount, P.Vendor_ID AS vendor
FROM AP_DOCUMENT P
JOIN AP_DOCUMENT D ON D.Vendor_ID = P.Vendor_ID AND D.Balance > 0
WHERE P.Balance < 0
ORDER BY P.document_id DESC, D.document_id DESC)",
     R"(
DECLARE @new int
EXEC BATCH_ADD_OUTPUT NULL, 'AP-APPLY', 'Any order', @new OUTPUT
INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, branch_id)
VALUES (@new, @vendor, 'APL', @day, 0, 'LARK', 'PEO')
INSERT INTO AP_PENDING_APPLY (batch_id, document_id, applied_date, applied_document_id, Amount, from_document_id)
VALUES (@new, SCOPE_IDENTITY(), @day, @bill, @amount, @payment))"},

    {"Pay a bill by a printed check", R"(
SELECT TOP 5 D.document_id AS bill, D.Vendor_ID AS vendor, ROUND(D.Balance * S.Part, 2) AS amount,
  D.tax_group AS company
FROM AP_DOCUMENT D
CROSS JOIN (SELECT 1 AS Part UNION ALL SELECT 0.3) S
WHERE D.Balance > 0
ORDER BY D.document_id DESC)",
     R"(
DECLARE @new int, @payment int
EXEC BATCH_ADD_OUTPUT NULL, 'AP-PAY-COMPUTER', 'Any order', @new OUTPUT
INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, branch_id)
VALUES (@new, @vendor, 'PYC', @day, -@amount, @company, 'PEO')
SET @payment = SCOPE_IDENTITY()
INSERT INTO AP_PENDING_APPLY (batch_id, document_id, applied_date, applied_document_id, Amount)
VALUES (@new, @payment, @day, @bill, -@amount)
EXEC AP_BATCH_APPROVE @new
INSERT INTO AP_PENDING_CHECK_NUMBERS (checkout_spid, document_id, checkbook_id, check_number)
VALUES (@@SPID, @payment, 'OPERATING', @payment)
EXEC AP_CHECK_CONFIRM @payment, 'OPERATING', @payment)"},

    {"Void a bill", R"(
SELECT TOP 5 document_id AS bill
FROM AP_DOCUMENT
WHERE document_type = 'INV' AND VoidDate IS NULL
ORDER BY document_id DESC)",
     "EXEC AP_DOCUMENT_VOID @bill, @day"},

    {"Owe what was withheld", "SELECT TOP 1 1 AS any_line FROM AP_OWED_DEDUCTION WHERE Amount <> 0",
     "EXEC AP_IMPORT_DEDUCTIONS 'Any order', '(ALL)', 'V', '1/1/2000', @day"},

    // ---- Paychecks
    {"Calculate a payroll", "SELECT BatchKey AS timecards FROM AIM_Batch WHERE PayrollStatus IN ('0', '1')", nullptr},

    {"Correct a week", R"(
SELECT TOP 12 TimecardKey AS card, Part AS part
FROM AIM_Timecard
CROSS JOIN (SELECT -1 AS Part UNION ALL SELECT -0.25 UNION ALL SELECT 0.5) P
WHERE BatchKey > 7
ORDER BY TimecardKey DESC, Part)",
     R"(
DECLARE @new int, @copy int
INSERT INTO AIM_Batch (PayrollStatus, BillingStatus, Comment, ProfitCenterKey, Frequency, LastWeekEnding)
SELECT '0', '0', 'Any order', ProfitCenterKey, Frequency, LastWeekEnding
FROM AIM_Batch
WHERE BatchKey = 7
SET @new = SCOPE_IDENTITY()
INSERT INTO AIM_Timecard (BatchKey, WeekEnding, DaysWorked, AssignmentKey, OrderKey, EmployeeKey, Frequency)
SELECT @new, WeekEnding, DaysWorked, AssignmentKey, OrderKey, EmployeeKey, Frequency
FROM AIM_Timecard
WHERE TimecardKey = @card
SET @copy = SCOPE_IDENTITY()
INSERT INTO AIM_TimecardDetail (TimecardKey, PayBillCode, PayUnits, PayRate, PayExtended, BillUnits, BillRate,
  BillExtended)
SELECT @copy, PayBillCode, PayUnits * @part, PayRate, ROUND(PayUnits * @part * PayRate, 2), BillUnits * @part, BillRate,
  ROUND(BillUnits * @part * BillRate, 2)
FROM AIM_TimecardDetail
WHERE TimecardKey = @card)"},

    {"Void a check", R"(
SELECT TOP 8 H.PRHistoryKey AS paycheck, I.Invoices AS invoices
FROM PRHist H
CROSS JOIN (SELECT 0 AS Invoices UNION ALL SELECT 1) I
WHERE H.CheckbookKey > '' AND H.VOIDDATETIME IS NULL
ORDER BY H.PRHistoryKey DESC, I.Invoices)",
     "EXEC GL_CHECK_VOID @paycheck, @day, '', 0, @invoices, NULL, 0, NULL"},

    // With nothing, one or all of what a bank file has carried coming back.
    {"Issue a check again", R"(
SELECT TOP 15 H.PRHistoryKey AS paycheck, B.Keys AS back
FROM PRHist H
CROSS APPLY (SELECT '' AS Keys
  UNION SELECT RTRIM(MIN(PRPaidKey)) FROM PRHistPaid WHERE PRHistoryKey = H.PRHistoryKey AND DDTRANBATCHKEY > 0
  HAVING COUNT(*) > 0
  UNION SELECT RTRIM(MIN(PRPaidKey)) + ',' + RTRIM(MAX(PRPaidKey)) FROM PRHistPaid
  WHERE PRHistoryKey = H.PRHistoryKey AND DDTRANBATCHKEY > 0 HAVING COUNT(*) > 1) B
WHERE CheckbookKey > '' AND VOIDDATETIME IS NULL
ORDER BY PRHistoryKey DESC)",
     "EXEC GL_CHECK_VOID @paycheck, @day, '', 1, 0, NULL, 0, NULL, @back"},

    {"Send deposits to the bank", R"(
SELECT DISTINCT TOP 3 H.BatchKey AS batch, H.CheckbookKey AS checkbook
FROM PRHist H
JOIN PRHistPaid P ON P.PRHistoryKey = H.PRHistoryKey AND P.CHECKMETHOD = 'D' AND P.DDTRANBATCHKEY IS NULL
WHERE H.CheckbookKey > '' AND H.VOIDDATETIME IS NULL
ORDER BY H.BatchKey DESC)",
     R"(
DECLARE @batches nvarchar(20) = RTRIM(CONVERT(int, @batch))
EXEC JexEXP_GenerateACHFile @batches, @checkbook, 0, @day)"},

    {"Void a check and pay its hours again", R"(
SELECT TOP 5 PRHistoryKey AS paycheck
FROM PRHist
WHERE CheckbookKey > '' AND VOIDDATETIME IS NULL
ORDER BY PRHistoryKey DESC)",
     R"(
EXEC GL_CHECK_VOID @paycheck, @day, '', 0, 0, NULL, 0, NULL
EXEC PR_PAY_AGAIN @paycheck)"},

    {"Take the void of a check back",
     "SELECT TOP 5 PRHistoryKey AS paycheck FROM PRHist WHERE VOIDDATETIME IS NOT NULL",
     "EXEC GL_CHECK_VOID_UNDO @paycheck"},

    {"Release a week's deductions", "SELECT 1 AS any_week", R"(
DECLARE @week datetime = (SELECT MAX(LastWeekEnding) FROM AIM_Batch)
EXEC PR_OPEN_PERIOD @week, '''W''')"},

    {"Move the day of a void", "SELECT TOP 5 PRHistoryKey AS paycheck FROM PRHist WHERE VOIDDATETIME IS NOT NULL",
     "EXEC GL_CHECK_VOID_ADJUST @paycheck, @day"},

    {"Print a batch again", R"(
SELECT TOP 4 BatchKey AS batch, PRTaxGroupKey AS company, Slips AS slips
FROM PRHist
CROSS JOIN (SELECT 0 AS Slips UNION ALL SELECT 1) S
WHERE CheckbookKey > '' AND VOIDDATETIME IS NULL
GROUP BY BatchKey, PRTaxGroupKey, Slips
ORDER BY BatchKey DESC)",
     "EXEC PR_CHECK_REISSUE @company, @batch, NULL, NULL, 1, 0, @slips"},

    {"Rather not print it again", R"(
SELECT DISTINCT BatchKey AS batch
FROM PRHist
WHERE ISNULL(CheckbookKey, '') = '' AND VOIDDATETIME IS NULL)",
     "EXEC PR_REPRINT_UNDO @batch"},

    {"Print what waits", R"(
SELECT BatchKey AS batch, PRTaxGroupKey AS company
FROM PRHist
WHERE ISNULL(CheckbookKey, '') = '' AND VOIDDATETIME IS NULL
GROUP BY BatchKey, PRTaxGroupKey)",
     R"(
INSERT INTO PR_WORK_BUILD_CHECK_PRINT (PRHistoryKey, PRTaxGroupKey, BatchKey, Operation, CheckNumber, CheckbookKey, process_id)
SELECT PRHistoryKey, PRTaxGroupKey, BatchKey, 0, RTRIM(700000 + PRHistoryKey), 'PAYROLL', @@SPID
FROM PRHist
WHERE BatchKey = @batch AND PRTaxGroupKey = @company AND ISNULL(CheckbookKey, '') = '' AND VOIDDATETIME IS NULL
EXEC PR_UPDATE_CHECKS @batch, @company, 'PAYROLL', @@SPID)"},

    {"Roll a payroll back", R"(
SELECT DISTINCT BatchKey AS batch
FROM PRHist
WHERE ISNULL(CheckbookKey, '') = '' AND VOIDDATETIME IS NULL)",
     "EXEC PR_ROLLBACK_UNPRINTED_BATCH @batch"},

    // ---- Banks and the ledger
    {"Write a check", VendorsAndBranches, R"(
DROP TABLE IF EXISTS #register_entry, #register_detail
SELECT * INTO #register_entry FROM REGISTER_ENTRY
SELECT * INTO #register_detail FROM REGISTER_DETAIL
INSERT INTO #register_entry (entry_id, CheckbookKey, Type, checkdate, PAYEE, Amount, TAX_GROUP, branch_id)
VALUES (1, @checkbook, 'M', @day, 'Any order', -45, @company, @branch)
INSERT INTO #register_detail (entry_id, branch_id, Category, Amount)
SELECT 1, @branch, MIN(Code), -45
FROM GL_CHECKBOOK_CATEGORY
WHERE Account > 0
EXEC GL_REGISTER_ADD)"},

    {"Void an entry of a checkbook", R"(
SELECT TOP 5 RegisterKey AS entry
FROM GL_CHECKBOOK_REGISTER
WHERE Type <> 'PR' AND VoidDate IS NULL
ORDER BY RegisterKey DESC)",
     "EXEC GL_VOID_WRAPPER @entry, 'V', @day, 'Any order'"},

    {"Move an entry to another checkbook", R"(
SELECT TOP 30 RegisterKey AS entry, K.CheckbookKey AS checkbook
FROM GL_CHECKBOOK_REGISTER
CROSS JOIN GL_CHECKBOOK K
WHERE VoidDate IS NULL
ORDER BY RegisterKey DESC)",
     "EXEC GL_REGISTER_MOVE @entry, @checkbook"},

    {"Reconcile a half of a checkbook", R"(
SELECT CheckbookKey AS checkbook, Half AS half
FROM GL_CHECKBOOK
CROSS JOIN (SELECT 0 AS Half UNION ALL SELECT 1) B)",
     R"(
UPDATE GL_CHECKBOOK_REGISTER SET ReconcileStatus = 'C'
WHERE CheckbookKey = @checkbook AND ReconcileStatus = 'N' AND Type <> 'PR' AND RegisterKey % 2 = @half
UPDATE P SET ReconcileStatus = 'C'
FROM PRHistPaid P
JOIN PRHist H ON H.PRHistoryKey = P.PRHistoryKey
WHERE H.CheckbookKey = @checkbook AND H.VOIDDATETIME IS NULL AND P.ReconcileStatus = 'N' AND P.PRPaidKey % 2 = @half
EXEC GL_FINISH_RECONCILE @checkbook, @half)"},

    {"Close a month", R"(
SELECT Corporation AS corporation, fiscal_year AS year, Period AS period
FROM GL_PERIOD
WHERE End_Date > GETDATE() - 31)",
     R"(
CREATE TABLE #waiting (Book nvarchar(20), Entries int)
DECLARE @chosen nvarchar(12) = CONVERT(int, @period)
INSERT INTO #waiting EXEC GL_PERIOD_WAITING @corporation, @year, @chosen
UPDATE GL_PERIOD
SET gl_closed = 1
WHERE Corporation = @corporation AND fiscal_year = @year AND Period = @period AND NOT EXISTS (SELECT * FROM #waiting)
DROP TABLE #waiting)"},

    {"Import into the ledger", R"(
SELECT 'GL_BATCH_PREPARE_' + Book AS preparation
FROM (SELECT 'PR' AS Book UNION ALL SELECT 'AR' UNION ALL SELECT 'AP' UNION ALL SELECT 'CM') B)",
     "EXEC @preparation '(ALL)', '1/1/2000', @day, 'Any order'"},

    {"Move a branch to another department", R"(
SELECT Branch_ID AS branch, D.Department AS department
FROM CFG_BranchProfile
CROSS JOIN GL_DEPARTMENT D)",
     "UPDATE CFG_BranchProfile SET department = @department WHERE Branch_ID = @branch"},

    {"Give a branch an account of its own", R"(
SELECT Branch_ID AS branch, Account AS old
FROM CFG_BranchProfile
CROSS JOIN GL_POSTING_DEFAULT
WHERE posting_id IN ('AR-RECEIVABLE', 'AP-PAYABLE', 'PR-WAGES-CR'))",
     R"(
DELETE GL_POSTING_EXCEPTION WHERE Branch = @branch AND old_account = @old
INSERT INTO GL_POSTING_EXCEPTION (PRTaxGroupKey, Branch, old_account, new_account)
SELECT 'LARK', @branch, @old, MAX(Account) FROM GL_ACCOUNT WHERE Account < @old + 90)"},

    {"Let payments wait on another account", R"(
SELECT CheckbookKey AS checkbook, W.Account AS waits
FROM GL_CHECKBOOK
CROSS JOIN (SELECT 1010 AS Account UNION ALL SELECT 1200) W)",
     R"(
UPDATE GL_CHECKBOOK SET undeposited_account = @waits WHERE CheckbookKey = @checkbook
UPDATE GL_POSTING_DEFAULT SET Account = @waits WHERE posting_id = 'AR-UNDEPOSITED' AND @checkbook LIKE 'P%')"},

    {"Delete a ledger batch", "SELECT batch_id AS batch FROM GL_PENDING_BATCH", "EXEC GL_PENDING_BATCH_DELETE @batch"},

    {"Delete a journal of it", "SELECT TOP 5 journal_id AS journal FROM GL_PENDING_JOURNAL ORDER BY journal_id DESC",
     "EXEC GL_PENDING_JOURNAL_DELETE @journal"},

    {"Close the year", R"(
SELECT Corporation AS corporation, MIN(fiscal_year) AS year
FROM GL_PERIOD
GROUP BY Corporation)",
     "EXEC GL_CLOSE_YEAR @corporation, @year, 3500"},

    {"Post a ledger batch", "SELECT batch_id AS batch FROM GL_PENDING_BATCH", R"(
UPDATE GL_PENDING_BATCH SET Status = 'A', approved_user = 'RUTH' WHERE batch_id = @batch
EXEC GL_BATCH_POST @batch)"},
};

// The agency with its last week in three small timecard batches, which several payrolls and invoice runs can take.
class MoneyTest : public PayrollTest
{
protected:
    MoneyTest()
    {
        for (const int people : {6, 5, 4})
            db1->ExecuteCommand(Sql(
                "INSERT INTO AIM_Batch (PayrollStatus, BillingStatus, Comment, ProfitCenterKey, Frequency, "
                "LastWeekEnding) SELECT '0', '0', 'Some', ProfitCenterKey, Frequency, LastWeekEnding FROM AIM_Batch "
                "WHERE BatchKey = 7 UPDATE AIM_Timecard SET BatchKey = SCOPE_IDENTITY() WHERE TimecardKey IN "
                "(SELECT TOP (?) TimecardKey FROM AIM_Timecard WHERE BatchKey = 7 ORDER BY TimecardKey)",
                people));
        db1->ExecuteCommand("UPDATE AIM_Batch SET PayrollStatus = 'N/A', BillingStatus = 'N/A' WHERE BatchKey = 7 "
                            "INSERT INTO PR_DEDUCTION_EMPLOYEE (PRTaxGroupKey, EmployeeKey, DeductionKey, Frequency, "
                            "Level01Amount, MaximumLTD, IsTrackArrears) SELECT DISTINCT 'LARK', EmployeeKey, 'GARN', "
                            "'W', 400, 700, 1 FROM AIM_Timecard T WHERE BatchKey > 7 AND NOT EXISTS (SELECT * FROM "
                            "PR_DEDUCTION_EMPLOYEE D WHERE D.EmployeeKey = T.EmployeeKey AND D.DeductionKey = 'GARN') "
                            "DECLARE @week datetime = (SELECT MAX(LastWeekEnding) FROM AIM_Batch) "
                            "EXECUTE PR_OPEN_PERIOD @week, '''W'''");
        db1->ExecuteCommand(
            "INSERT INTO GL_CORPORATION (Corporation, Description) VALUES (2, 'Oak') "
            "INSERT INTO PR_TAX_GROUP (PRTaxGroupKey, CompanyName1, corporation) "
            "VALUES ('OAK', 'Oak', 2) INSERT INTO PR_TAX_STATE (PRTaxGroupKey, StateCode) VALUES ('OAK', 'IL') "
            "INSERT INTO WCCODE_RATE (WCCODE, PRTAXGROUPKEY, PercentRate) SELECT WCCODE, 'OAK', 2 FROM WCCODE_RATE "
            "INSERT INTO CFG_BranchProfile (Branch_ID, Branch_Name, "
            "PRTaxGroupKey, department) VALUES ('OAK', 'Oak', 'OAK', 30) INSERT INTO GL_CHECKBOOK "
            "(CheckbookKey, BranchKey, NextCheck, undeposited_account) VALUES ('OAKBANK', 'OAK', 1, 1010) "
            "UPDATE CFG_BranchProfile SET PRTaxGroupKey = 'OAK' WHERE Branch_ID = 'PEO' "
            "UPDATE CustomerBillingProfile SET PRTaxGroupKey = 'OAK' WHERE ProfitCenterKey = 'PEO' "
            "UPDATE EmployeePRMaster SET DD_Activated = 1, DD_Prenote = 0, DD_IsPercent = 0, DD_IsAmount = 1, "
            "DD_Amount = 100 WHERE DD_AccountNumber > '' AND Employee_ID LIKE '%[13579]' "
            "INSERT INTO GL_PERIOD (Corporation, fiscal_year, Period, Start_Date, End_Date) "
            "SELECT Corporation, YEAR(Day), MONTH(Day), Day, EOMONTH(Day) FROM GL_CORPORATION C "
            "CROSS JOIN (SELECT DATEADD(day, 1, EOMONTH(GETDATE(), Months)) AS Day "
            "FROM (SELECT -1 AS Months UNION ALL SELECT -2) B) M WHERE NOT EXISTS "
            "(SELECT * FROM GL_PERIOD P WHERE P.Corporation = C.Corporation AND P.Start_Date = Day) "
            "INSERT INTO CUSTOMER_PO_TRACKING (CustomerKey, PurchaseOrder) SELECT Customer_ID, 'PO 1' FROM CustomerMaster "
            "UPDATE AIM_Timecard SET PONumber = 'PO 1' WHERE BatchKey > 7 AND TimecardKey % 3 > 0 "
            "UPDATE CodeRMPaymentTerms SET DiscountDays = 60 "
            "WHERE Code = '2-10N30' UPDATE CustomerBillingProfile SET CreditTerms = '2-10N30' "
            "UPDATE AR_INVOICE SET TermsCode = '2-10N30', TermsDays = 60, TermsPercent = 2");
    }

    // The second one looks at the record while the first one's change isn't stored yet.
    void AtOnce(const QString &first, const QString &second) const
    {
        qputenv("KORVELSQL_LOOSE", "1");
        const auto colleague = Connect();
        qunsetenv("KORVELSQL_LOOSE");
        const QuietErrors refused(*colleague);
        Transaction transaction(*db1);
        db1->ExecuteCommand(first);
        std::thread other([&] {
            try {
                colleague->ExecuteCommand(second);
            } catch (const ESQLError &) { // it is done already
            }
        });
        std::this_thread::sleep_for(std::chrono::milliseconds(200));
        transaction.Commit();
        other.join();
    }
};

class AnyOrder : public MoneyTest, public testing::WithParamInterface<int>
{
protected:
    // The answer tells what was done; empty: nothing was offered.
    QString Do(const Step &step, std::mt19937 &chance)
    {
        const QStringList offered = Offered(step);
        if (offered.isEmpty())
            return {};
        const QString record = offered[qsizetype(chance() % unsigned(offered.size()))];
        const QDate day = QDate::currentDate().addDays(int(chance() % 14) - 4);
        const bool refused = Raises([&] {
            if (step.Do) {
                db1->ExecuteCommand(Statement(step, day, record));
            } else {
                Take(int(record.section("= ", 1).toDouble()));
                try {
                    Calculate(day);
                } catch (const ESQLError &) {
                    throw;
                } catch (const Exception &) { // nobody's pay covers the taxes
                }
            }
        });
        const QString answer = refused ? ": " + TakeShown().trimmed() : QString();
        if (refused && Raises([] { db1->ExecuteCommand("SELECT 1"); })) // a refusal leaves the transaction alone
            throw Exception(QString("%1 failed with %2%3").arg(step.Name, record, answer));
        return QString("%1 on %2, %3%4").arg(step.Name, day.toString("M/d"), record, answer);
    }

    // What is wrong after a play; afterwards the agency is as it was. Looking after each step tells which one did it.
    QString Play(unsigned number, bool looksAfterEachStep)
    {
        std::mt19937 chance(number);
        QStringList done;
        Transaction nothingStays(*db1);
        while (done.size() < 6) {
            const QString did = Do(Steps[chance() % std::size(Steps)], chance);
            if (did.isEmpty())
                continue;
            done << did;
            if (!looksAfterEachStep && done.size() < 6)
                continue;
            if (const QStringList broken = BrokenMoneyRules(*db1); !broken.isEmpty())
                return (done + broken).join('\n');
        }
        return {};
    }
};

TEST_P(AnyOrder, LeavesTheMoneyRight)
{
    const int plays = std::max(300, qEnvironmentVariableIntValue("KORVEL_PLAYS")) / 6;
    for (unsigned number = unsigned(GetParam() * plays), end = number + unsigned(plays); number < end; ++number)
        if (!Play(number, false).isEmpty())
            ADD_FAILURE() << "Play " << number << ":\n" << Play(number, true).toStdString();
}
INSTANTIATE_TEST_SUITE_P(Plays, AnyOrder, testing::Range(0, 6));

TEST_F(MoneyTest, TwoPeopleAtOnceDoItOnce)
{
    const auto find = [](const char *name) {
        return *std::ranges::find_if(Steps, [&](const Step &step) { return !std::strcmp(step.Name, name); });
    };
    const QDate day = QDate::currentDate().addDays(-1);
    for (const char *before : {"Build invoices", "Approve invoices", "Enter a payment", "Approve a batch",
                               "Enter a bill with a discount", "Pay a vendor by hand"})
        db1->ExecuteCommand(Statement(find(before), day, Offered(find(before)).value(0)));

    db1->ExecuteCommand("UPDATE TOP (3) D SET APVENDORKEY = (SELECT MIN(Vendor_ID) FROM VendorAffiliated) "
                        "FROM PRHistDed D JOIN PRHist H ON H.PRHistoryKey = D.PRHistoryKey "
                        "WHERE D.Responsible = 'E' AND H.CheckbookKey > ''");
    for (const char *name :
         {"Deposit all payments", "Adjust a line", "Void a line", "Write off", "Recover it", "Void an invoice",
          "Owe what was withheld", "Void an entry of a checkbook", "Issue a check again",
          "Void a check and pay its hours again", "Import into the ledger", "Post a ledger batch"}) {
        const QStringList offered = Offered(find(name));
        ASSERT_FALSE(offered.isEmpty()) << name;
        const QString work = Statement(find(name), day, offered[0]);
        AtOnce(work, work);
        EXPECT_EQ(BrokenMoneyRules(*db1).join('\n'), "") << name;
    }
}

TEST_F(MoneyTest, TheLedgerTakesWhatAColleagueChangesBeforeOrAfterIt)
{
    const QString day = InDays(3), entry = QString(R"(
SELECT * INTO #register_entry FROM REGISTER_ENTRY
SELECT * INTO #register_detail FROM REGISTER_DETAIL
INSERT INTO #register_entry (entry_id, RegisterKey, CheckbookKey, Type, checkdate, PAYEE, Amount, TAX_GROUP, branch_id)
VALUES (1, (SELECT MAX(RegisterKey) FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Twice'), 'PAYROLL', 'M', '%2',
  'Twice', %1, 'LARK', 'SPR')
INSERT INTO #register_detail (entry_id, branch_id, Category, Amount)
SELECT 1, 'SPR', MIN(Code), %1
FROM GL_CHECKBOOK_CATEGORY
WHERE Account > 0
EXEC GL_REGISTER_ADD
DROP TABLE #register_entry
DROP TABLE #register_detail)");
    const QString check =
        "DECLARE @check int SELECT @check = MAX(PRHistoryKey) FROM PRHist WHERE CheckbookKey > '' AND ";
    const struct {
        QString Before, Change, Import, Wrong;
    } cases[] = {
        {entry.arg(-10).arg(day), entry.arg(-25).arg(day), Sql("EXEC GL_BATCH_PREPARE_CM '(ALL)', ?, ?", day, day),
         "SELECT PAYEE, Amount, cm_cr_amount FROM GL_CHECKBOOK_REGISTER "
         "WHERE cm_journal_pending > 0 AND Amount <> ISNULL(cm_dr_amount, -cm_cr_amount)"},
        {check + Sql("VOIDDATETIME IS NULL EXEC GL_CHECK_VOID @check, ?", day),
         check + Sql("VOIDDATETIME = ? EXEC GL_CHECK_VOID_ADJUST @check, ?", day, InDays(5)),
         Sql("EXEC GL_BATCH_PREPARE_PR '(ALL)', ?, ?", InDays(-365), InDays(30)),
         "SELECT DISTINCT S.source_key, S.post_date, J.transaction_date FROM GL_SUBLEDGER S "
         "JOIN GL_PENDING_JOURNAL J ON J.journal_id = S.journal_pending WHERE J.transaction_date <> S.post_date"}};
    for (const auto &[before, change, import, wrong] : cases)
        for (const bool changesFirst : {true, false}) {
            db1->ExecuteCommand("DELETE GL_PENDING_JOURNAL DELETE GL_PENDING_BATCH");
            db1->ExecuteCommand(before);
            AtOnce(changesFirst ? change : import, changesFirst ? import : change);
            EXPECT_GT(Number("SELECT COUNT(*) FROM GL_PENDING_JOURNAL"), 0) << import.toStdString();
            EXPECT_EQ(db1->GetRows(wrong), QList<QStringList>()) << import.toStdString() << changesFirst;
        }
}
} // namespace
