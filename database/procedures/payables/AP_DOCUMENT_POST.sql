IF OBJECT_ID('dbo.AP_DOCUMENT_POST', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_DOCUMENT_POST
GO
-- Books the pending payables in the caller's #posting (document_id) with what they pay. Never more is paid than a
-- document still owes: the rest stays credit with the vendor. A payment of a checkbook gets its entry there.
CREATE PROCEDURE dbo.AP_DOCUMENT_POST @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.AP_DOCUMENT (document_id, BATCH_ID, Vendor_ID, tax_group, branch_id, document_type, document_date, Description, document_number, po_number, address_id, discount_terms, due_date, discount_date, Amount, discount_amount, Balance,
  on_hold, pay_checkbook, pay_check_number, PAY_CREDIT_CARD)
SELECT D.document_id, @batch, D.Vendor_ID, D.TAX_GROUP, D.branch_id, D.document_type, D.document_date, D.Description, D.document_number, D.po_number, D.address_id, D.discount_terms, D.due_date, D.discount_date, D.Amount, ISNULL(D.discount_amount, 0), D.Amount,
  D.on_hold, D.pay_checkbook, D.pay_check_number, D.PAY_CREDIT_CARD
FROM dbo.AP_PENDING_DOCUMENT D JOIN #posting P ON P.document_id = D.document_id
INSERT INTO dbo.AP_DOCUMENT_DETAIL (document_id, reserve_id, branch_id, Category, Amount, Reason_ID, TimecardDetailKey, pr_deduction_item_id)
SELECT document_id, reserve_id, branch_id, Category, Amount, Reason_ID, TimecardDetailKey, pr_deduction_item_id FROM dbo.AP_PENDING_DOCUMENT_DETAIL WHERE document_id IN (SELECT document_id FROM #posting)

-- A payment in time that reaches the discounted amount settles a document.
SELECT A.document_id, A.from_document_id, A.applied_document_id, A.applied_date, CASE WHEN -A.Amount <= Room THEN A.Amount WHEN Room > 0 THEN -Room ELSE 0 END AS Amount,
  CASE WHEN A.applied_date <= D.discount_date AND D.discount_amount > 0 AND D.discount_amount < D.Amount AND D.Balance = D.Amount AND -A.Amount >= D.discount_amount AND -A.Amount < D.Amount THEN -(D.Amount + A.Amount) ELSE 0 END AS Discount
INTO #applied
FROM (SELECT A.*, D.Balance + SUM(A.Amount) OVER (PARTITION BY A.applied_document_id ORDER BY A.apply_id ROWS UNBOUNDED PRECEDING) - A.Amount AS Room
      FROM dbo.AP_PENDING_APPLY A JOIN #posting P ON P.document_id = A.document_id JOIN dbo.AP_DOCUMENT D ON D.document_id = A.applied_document_id AND D.VoidDate IS NULL) A
JOIN dbo.AP_DOCUMENT D ON D.document_id = A.applied_document_id
DELETE #applied WHERE Amount = 0
INSERT INTO dbo.AP_APPLY (batch_id, document_id, applied_date, applied_document_id, Amount, from_document_id, discount_amount) SELECT @batch, document_id, applied_date, applied_document_id, Amount, from_document_id, Discount FROM #applied
UPDATE D SET Balance = D.Balance + A.Amount
FROM dbo.AP_DOCUMENT D JOIN (SELECT document_id, SUM(Amount) AS Amount FROM (SELECT applied_document_id AS document_id, Amount + Discount AS Amount FROM #applied UNION ALL SELECT ISNULL(from_document_id, document_id), -Amount FROM #applied) X GROUP BY document_id) A ON A.document_id = D.document_id

SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting, Amount, debit_account, debit_subaccount)
SELECT 'AP', @batch, RTRIM(D.document_id), D.tax_group, ISNULL(X.branch_id, D.branch_id), D.document_date, CASE WHEN X.pr_deduction_item_id IS NOT NULL THEN 'PR-DED-CR' WHEN X.TimecardDetailKey IS NOT NULL AND X.Category IS NULL THEN 'AP-LABOR' ELSE 'AP-EXPENSE' END, 'AP-PAYABLE', SUM(X.Amount),
  ISNULL(PD.deduction_account, C.Account), ISNULL(PD.deduction_subaccount, C.Subaccount)
FROM dbo.AP_DOCUMENT D JOIN #posting P ON P.document_id = D.document_id JOIN dbo.AP_DOCUMENT_DETAIL X ON X.document_id = D.document_id LEFT JOIN dbo.GL_CHECKBOOK_CATEGORY C ON C.Code = X.Category
LEFT JOIN dbo.PRHistDed H ON H.DeductionItemKey = X.pr_deduction_item_id LEFT JOIN dbo.PR_DEDUCTION PD ON PD.DeductionKey = H.DeductionKey
WHERE D.document_type IN ('INV', 'DRM', 'CRM')
GROUP BY D.document_id, D.tax_group, ISNULL(X.branch_id, D.branch_id), D.document_date, CASE WHEN X.pr_deduction_item_id IS NOT NULL THEN 'PR-DED-CR' WHEN X.TimecardDetailKey IS NOT NULL AND X.Category IS NULL THEN 'AP-LABOR' ELSE 'AP-EXPENSE' END,
  ISNULL(PD.deduction_account, C.Account), ISNULL(PD.deduction_subaccount, C.Subaccount)
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting, Amount)
SELECT 'AP', @batch, RTRIM(A.document_id), D.tax_group, D.branch_id, A.applied_date, 'AP-PAYABLE', 'AP-DISCOUNT', -A.Discount FROM #applied A JOIN dbo.AP_DOCUMENT D ON D.document_id = A.applied_document_id
UNION ALL -- paid without a checkbook, by card
SELECT 'AP', @batch, RTRIM(D.document_id), D.tax_group, D.branch_id, D.document_date, 'AP-PAYABLE', 'CM-CHECKING', -D.Amount FROM dbo.AP_DOCUMENT D JOIN #posting P ON P.document_id = D.document_id WHERE D.document_type IN ('PYC', 'PYM') AND ISNULL(D.pay_checkbook, '') = ''
EXEC dbo.GL_SUBLEDGER_ADD

SELECT * INTO #register_entry FROM dbo.REGISTER_ENTRY
SELECT * INTO #register_detail FROM dbo.REGISTER_DETAIL
INSERT INTO #register_entry (entry_id, CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Memo, Amount, AP_DOCUMENT_ID, BatchKey, TAX_GROUP, branch_id)
SELECT D.document_id, D.pay_checkbook, 'AP', D.document_date, ISNULL(RTRIM(NULLIF(D.pay_check_number, 0)), LEFT(D.document_number, 15)), V.Vendor_Name, D.Description, D.Amount, D.document_id, @batch, D.tax_group, ISNULL(D.branch_id, K.BranchKey)
FROM dbo.AP_DOCUMENT D JOIN #posting P ON P.document_id = D.document_id JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = D.pay_checkbook LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID WHERE D.document_type IN ('PYC', 'PYM')
EXEC dbo.GL_REGISTER_ADD
INSERT INTO dbo.VENDORACH (DOCUMENT_ID, Batch_id) SELECT D.document_id, @batch FROM dbo.AP_DOCUMENT D JOIN #posting P ON P.document_id = D.document_id JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID WHERE D.document_type = 'PYC' AND V.ACH_Activated = 1 AND V.ACH_Prenote = 0

DELETE dbo.AP_PENDING_APPLY WHERE document_id IN (SELECT document_id FROM #posting)
DELETE dbo.AP_PENDING_DOCUMENT_DETAIL WHERE document_id IN (SELECT document_id FROM #posting)
DELETE dbo.AP_PENDING_DOCUMENT WHERE document_id IN (SELECT document_id FROM #posting)
GO
