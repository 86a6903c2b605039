IF OBJECT_ID('dbo.AP_DOCUMENT_POST', 'P') IS NOT NULL DROP PROCEDURE dbo.AP_DOCUMENT_POST
GO
-- Books the pending payables in the caller's #posting (document_id) with what they pay. Never more is paid than a
-- document still owes and the payment still has: the rest stays credit with the vendor. A payment of a checkbook gets
-- its entry there.
CREATE PROCEDURE dbo.AP_DOCUMENT_POST @batch int AS
SET NOCOUNT, ARITHABORT, XACT_ABORT, CONCAT_NULL_YIELDS_NULL ON
INSERT INTO dbo.AP_DOCUMENT (document_id, BATCH_ID, Vendor_ID, tax_group, branch_id, document_type, document_date,
  Description, document_number, po_number, address_id, discount_terms, due_date, discount_date, Amount, discount_amount,
  Balance, on_hold, pay_checkbook, pay_check_number, PAY_CREDIT_CARD)
SELECT D.document_id, @batch, D.Vendor_ID, D.TAX_GROUP, D.branch_id, D.document_type, D.document_date,
  D.Description, D.document_number, D.po_number, D.address_id, D.discount_terms, D.due_date, D.discount_date, D.Amount,
  ISNULL(D.discount_amount, 0), D.Amount,
  CASE V.on_hold WHEN 1 THEN 0 ELSE D.on_hold END, -- it waits for its vendor, and no longer than he does
  D.pay_checkbook, D.pay_check_number, D.PAY_CREDIT_CARD
FROM dbo.AP_PENDING_DOCUMENT D
JOIN #posting P ON P.document_id = D.document_id
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
INSERT INTO dbo.AP_DOCUMENT_DETAIL (document_id, reserve_id, branch_id, Category, Amount, Reason_ID, TimecardDetailKey,
  pr_deduction_item_id)
SELECT document_id, reserve_id, branch_id, Category, Amount, Reason_ID, TimecardDetailKey, pr_deduction_item_id
FROM dbo.AP_PENDING_DOCUMENT_DETAIL
WHERE document_id IN (SELECT document_id FROM #posting)
-- On which account it is owed: that of the vendor's classification, else that of the posting.
UPDATE D SET Account = C.Account, Subaccount = C.Subaccount
FROM dbo.AP_DOCUMENT D
JOIN #posting P ON P.document_id = D.document_id
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
JOIN dbo.CodeVendorClassification C ON C.Code = V.Classification

-- Who pays what, on a day when both exist; then as much as the document has room for and the payment has left. For a
-- discount the day counts on which the money was paid, whenever it is printed, applied or followed by a credit.
SELECT A.apply_id, A.document_id, A.from_document_id, F.document_id AS payer_id, A.applied_document_id, A.Amount,
  -F.Balance AS Funds, D.Balance AS Owed,
  (SELECT MAX(Day)
    FROM (SELECT A.applied_date AS Day
      UNION ALL
      SELECT F.document_date
      UNION ALL
      SELECT D.document_date) X) AS applied_date,
  CASE
    WHEN F.document_type IN ('PYC', 'PYM') AND A.from_document_id IS NULL THEN A.applied_date
    WHEN F.document_type IN ('PYC', 'PYM') THEN F.document_date
    ELSE (SELECT MAX(M.document_date)
      FROM dbo.AP_APPLY X
      JOIN dbo.AP_DOCUMENT M ON M.document_id = ISNULL(X.from_document_id, X.document_id) AND M.VoidDate IS NULL
      WHERE X.applied_document_id = D.document_id AND M.document_type IN ('PYC', 'PYM'))
  END AS paid_date
INTO #wanted
FROM dbo.AP_PENDING_APPLY A
JOIN #posting P ON P.document_id = A.document_id
JOIN dbo.AP_DOCUMENT D WITH (UPDLOCK) ON D.document_id = A.applied_document_id AND D.VoidDate IS NULL
JOIN dbo.AP_DOCUMENT F WITH (UPDLOCK) ON F.document_id = ISNULL(A.from_document_id, A.document_id)
  AND F.VoidDate IS NULL
UPDATE W
SET Amount = CASE WHEN -W.Amount <= R.Room THEN W.Amount WHEN R.Room > 0 THEN -R.Room ELSE 0 END
FROM #wanted W
JOIN (SELECT apply_id,
    Owed - Amount
      + SUM(Amount) OVER (PARTITION BY applied_document_id ORDER BY apply_id ROWS UNBOUNDED PRECEDING) AS Room
  FROM #wanted) R ON R.apply_id = W.apply_id
UPDATE W
SET Amount = CASE WHEN -W.Amount <= R.Room THEN W.Amount WHEN R.Room > 0 THEN -R.Room ELSE 0 END
FROM #wanted W
JOIN (SELECT apply_id,
    Funds - Amount + SUM(Amount) OVER (PARTITION BY payer_id ORDER BY apply_id ROWS UNBOUNDED PRECEDING) AS Room
  FROM #wanted) R ON R.apply_id = W.apply_id
SELECT W.document_id, W.from_document_id, W.payer_id, W.applied_document_id, W.applied_date, W.Amount,
  -ISNULL(T.Discount, 0) AS Discount
INTO #applied
FROM (SELECT *, MAX(apply_id) OVER (PARTITION BY applied_document_id) AS last_id,
    -SUM(Amount) OVER (PARTITION BY applied_document_id) AS Paid
  FROM #wanted
  WHERE Amount <> 0) W
OUTER APPLY dbo.DiscountTaken(W.applied_document_id, W.Paid, CASE W.apply_id WHEN W.last_id THEN W.paid_date END) T
INSERT INTO dbo.AP_APPLY (batch_id, document_id, applied_date, applied_document_id, Amount, from_document_id,
  discount_amount)
SELECT @batch, document_id, applied_date, applied_document_id, Amount, from_document_id, Discount
FROM #applied
UPDATE D
SET Balance = D.Balance + A.Amount
FROM dbo.AP_DOCUMENT D
JOIN (SELECT document_id, SUM(Amount) AS Amount
  FROM (SELECT applied_document_id AS document_id, Amount + Discount AS Amount
    FROM #applied
    UNION ALL
    SELECT payer_id, -Amount
    FROM #applied) X
  GROUP BY document_id) A ON A.document_id = D.document_id
-- A payment belongs where its invoices are owed, though the classification has changed since.
UPDATE D SET Account = I.Account, Subaccount = I.Subaccount
FROM dbo.AP_DOCUMENT D
JOIN #posting P ON P.document_id = D.document_id
JOIN (SELECT payer_id, MIN(applied_document_id) AS document_id FROM #applied GROUP BY payer_id) A
  ON A.payer_id = D.document_id
JOIN dbo.AP_DOCUMENT I ON I.document_id = A.document_id
WHERE D.document_type IN ('PYC', 'PYM')

SELECT * INTO #ledger_event FROM dbo.LEDGER_EVENT
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting,
  Amount, debit_account, debit_subaccount, credit_account, credit_subaccount)
SELECT 'AP', @batch, RTRIM(D.document_id), D.tax_group, X.branch_id, D.document_date, X.posting_id, 'AP-PAYABLE',
  SUM(X.Amount), X.Account, X.Subaccount, D.Account, D.Subaccount
FROM dbo.AP_DOCUMENT D
JOIN #posting P ON P.document_id = D.document_id
CROSS APPLY (SELECT ISNULL(L.branch_id, D.branch_id) AS branch_id, L.Amount,
    CASE W.IsFound WHEN 1 THEN W.Account ELSE ISNULL(PD.deduction_account, C.Account) END AS Account,
    CASE W.IsFound WHEN 1 THEN W.Subaccount ELSE ISNULL(PD.deduction_subaccount, C.Subaccount) END AS Subaccount,
    CASE
      WHEN L.pr_deduction_item_id IS NOT NULL THEN 'PR-DED-CR'
      WHEN L.TimecardDetailKey IS NOT NULL AND L.Category IS NULL THEN 'AP-LABOR'
      ELSE 'AP-EXPENSE'
    END AS posting_id
  FROM dbo.AP_DOCUMENT_DETAIL L
  LEFT JOIN dbo.GL_CHECKBOOK_CATEGORY C ON C.Code = L.Category
  LEFT JOIN dbo.PRHistDed H ON H.DeductionItemKey = L.pr_deduction_item_id
  LEFT JOIN dbo.PR_DEDUCTION PD ON PD.DeductionKey = H.DeductionKey
  -- What was withheld is taken from where payroll has put it, though the deduction has another account since.
  OUTER APPLY (SELECT TOP 1 1 AS IsFound, CASE F.is_final WHEN 1 THEN S.Account ELSE S.given_account END AS Account,
      CASE F.is_final WHEN 1 THEN S.Subaccount ELSE S.given_subaccount END AS Subaccount
    FROM dbo.GL_SUBLEDGER S
    CROSS APPLY (SELECT CASE WHEN S.is_open = 0 OR S.journal_pending > 0 OR S.journal_posted > 0 THEN 1 ELSE 0
      END AS is_final) F
    WHERE S.module = 'PR' AND S.source_key = RTRIM(H.PRHistoryKey) AND S.posting_id = 'PR-DED-CR'
      AND S.branch_id = H.BranchKey AND ISNULL(S.given_account, 0) = H.pr_cr_account
    ORDER BY S.line_id) W
  WHERE L.document_id = D.document_id) X
WHERE D.document_type IN ('INV', 'DRM', 'CRM')
GROUP BY D.document_id, D.tax_group, X.branch_id, D.document_date, X.posting_id, X.Account, X.Subaccount, D.Account,
  D.Subaccount
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting,
  Amount, debit_account, debit_subaccount)
SELECT 'AP', @batch, RTRIM(D.document_id), D.tax_group, D.branch_id, D.document_date,
  'AP-PAYABLE', 'CM-CHECKING', -D.Amount, D.Account, D.Subaccount
FROM dbo.AP_DOCUMENT D
JOIN #posting P ON P.document_id = D.document_id
WHERE D.document_type IN ('PYC', 'PYM') AND ISNULL(D.pay_checkbook, '') = '' -- by card
EXEC dbo.GL_SUBLEDGER_ADD

-- The checkbook says where each part of a payment was owed; the rest belongs to the payment's own branch.
SELECT * INTO #register_entry FROM dbo.REGISTER_ENTRY
SELECT * INTO #register_detail FROM dbo.REGISTER_DETAIL
INSERT INTO #register_entry (entry_id, CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Memo, Amount, AP_DOCUMENT_ID,
  BatchKey, TAX_GROUP, branch_id)
SELECT D.document_id, D.pay_checkbook, 'AP', D.document_date,
  ISNULL(RTRIM(NULLIF(D.pay_check_number, 0)), LEFT(D.document_number, 15)), V.Vendor_Name, D.Description, D.Amount,
  D.document_id, @batch, D.tax_group, ISNULL(D.branch_id, K.BranchKey)
FROM dbo.AP_DOCUMENT D
JOIN #posting P ON P.document_id = D.document_id
JOIN dbo.GL_CHECKBOOK K ON K.CheckbookKey = D.pay_checkbook
LEFT JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
WHERE D.document_type IN ('PYC', 'PYM')
INSERT INTO #register_detail (entry_id, branch_id, Amount, paid_document_id, corporation, department, Account,
  Subaccount)
SELECT A.payer_id, S.branch_id, -S.Amount, A.applied_document_id, S.Corporation, S.Department,
  CASE S.is_final WHEN 1 THEN S.given_account END, CASE S.is_final WHEN 1 THEN S.given_subaccount END
FROM (SELECT payer_id, applied_document_id, -Amount AS Amount,
    Amount - SUM(Amount) OVER (PARTITION BY applied_document_id ORDER BY payer_id ROWS UNBOUNDED PRECEDING) AS Before
  FROM #applied
  WHERE payer_id IN (SELECT entry_id FROM #register_entry)) A
CROSS APPLY dbo.OwedShares('AP', A.applied_document_id, NULL, A.Before, A.Amount) S
INSERT INTO #register_detail (entry_id, branch_id, Amount)
SELECT E.entry_id, E.branch_id, E.Amount - ISNULL(D.Amount, 0)
FROM #register_entry E
LEFT JOIN (SELECT entry_id, SUM(Amount) AS Amount FROM #register_detail GROUP BY entry_id) D ON D.entry_id = E.entry_id
WHERE E.Amount <> ISNULL(D.Amount, 0)
EXEC dbo.GL_REGISTER_ADD
SELECT 'AP' AS module, @batch AS batch_id, RTRIM(payer_id) AS payer_key, RTRIM(applied_document_id) AS paid_key,
  applied_date AS post_date, -Amount AS Amount
INTO #settled
FROM #applied
WHERE payer_id NOT IN (SELECT entry_id FROM #register_entry)
EXEC dbo.GL_SUBLEDGER_SETTLE
INSERT INTO #ledger_event (module, batch_id, source_key, tax_group, branch_id, post_date, debit_posting, credit_posting,
  Amount, debit_account, debit_subaccount, corporation, department, paid_key, is_final)
SELECT 'AP', @batch, RTRIM(A.payer_id), S.tax_group, S.branch_id, A.applied_date, 'AP-PAYABLE', 'AP-DISCOUNT', S.Amount,
  S.given_account, S.given_subaccount, S.Corporation, S.Department, RTRIM(A.applied_document_id), S.is_final
FROM #applied A
CROSS APPLY dbo.OwedShares('AP', A.applied_document_id, NULL, 0, -A.Discount) S
WHERE A.Discount < 0
EXEC dbo.GL_SUBLEDGER_ADD
INSERT INTO dbo.VENDORACH (DOCUMENT_ID, Batch_id)
SELECT D.document_id, @batch
FROM dbo.AP_DOCUMENT D
JOIN #posting P ON P.document_id = D.document_id
JOIN dbo.VendorAffiliated V ON V.Vendor_ID = D.Vendor_ID
WHERE D.document_type = 'PYC' AND V.ACH_Activated = 1 AND V.ACH_Prenote = 0

DELETE dbo.AP_PENDING_APPLY WHERE document_id IN (SELECT document_id FROM #posting)
DELETE dbo.AP_PENDING_DOCUMENT_DETAIL WHERE document_id IN (SELECT document_id FROM #posting)
DELETE dbo.AP_PENDING_DOCUMENT WHERE document_id IN (SELECT document_id FROM #posting)
GO
