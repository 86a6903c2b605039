#pragma once

#include <QString>

// Pending receivables and payables stand in batches. The kind of a batch decides which screen edits its documents and
// which procedure approves it.
enum TEnumBatchType {
    btPayment,
    btDebitMemo,
    btCreditMemo,
    btFinanceCharge,
    btUnappliedCash,
    btInvoiceBuild,
    btUnknown
};
enum TEnumAPBatchType {
    btAPInvoice,
    btAPDebitMemo,
    btAPCreditMemo,
    btAPApplyUnapplied,
    btAPPayComputer,
    btAPPayManual,
    btAPUnknown
};

inline constexpr const char *BatchTypeStrings[] = {"AR-PAYMENT", "AR-DEBIT",      "AR-CREDIT", "AR-FINANCECHG",
                                                   "AR-APPLY",   "INVOICE-BUILD", "UNKNOWN"};
inline constexpr const char *BatchTypeLabels[] = {"Payment",        "Debit Memo",    "Credit Memo", "Finance Charge",
                                                  "Unapplied Cash", "Invoice Build", "Unknown Type"};
inline constexpr const char *BatchApprovalStoredProcs[] = {"AR_PAYMENT_APPROVE",
                                                           "AR_DEBIT_MEMO_APPROVE",
                                                           "AR_CREDIT_MEMO_APPROVE",
                                                           "AR_FINANCE_CHARGE_APPROVE",
                                                           "AR_APPLY_APPROVE",
                                                           "AR_INVOICE_APPROVE",
                                                           ""};
inline constexpr const char *APBatchTypeStrings[] = {"AP-INVOICE",      "AP-DEBIT",      "AP-CREDIT", "AP-APPLY",
                                                     "AP-PAY-COMPUTER", "AP-PAY-MANUAL", "UNKNOWN"};
inline constexpr const char *APBatchTypeLabels[] = {
    "Invoice",          "Debit Memo",     "Credit Memo", "Apply Unapplied Documents",
    "Computer Payment", "Manual Payment", "Unknown Type"};
inline constexpr const char *APDocumentType[] = {"INV", "DRM", "CRM", "APL", "PYC", "PYM", "Unknown Type"};

TEnumBatchType BatchTypeCodeToBatchType(const QString &code); // in any letter case
TEnumAPBatchType BatchTypeCodeToAPBatchType(const QString &code);
QString APDocumentCodeToDocumentDescription(const QString &code); // "PYC": "Computer Payment"
