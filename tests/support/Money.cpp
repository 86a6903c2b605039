#include "support/Money.h"

#include "foundation/database/Database.h"

namespace
{
struct Rule {
    const char *Name;
    const char *Broken; // the records that break it
};

const Rule Rules[] = {
    {"The net of a check is what the person gets", R"(
SELECT PRHistoryKey FROM PRHist WHERE CheckAmount < 0
OR CheckAmount <> GROSS - TAXFEDERAL - TAXSTATE - TAXLOCAL - TAXWC - DEDUCTIONS
OR DEDUCTIONS <> DEDUCTIONSV + DEDUCTIONSI
OR CheckAmount <> CashAmount + DirectDepositAmount + PaycardAmount)"},

    {"The lines of a check make its totals", R"(
SELECT PRHistoryKey FROM PRHist H
WHERE GROSS <> (SELECT ISNULL(SUM(Amount), 0) FROM PRHistEarn E WHERE E.PRHistoryKey = H.PRHistoryKey)
OR GROSS - CheckAmount <>
  (SELECT ISNULL(SUM(Amount), 0) FROM PRHistDed D WHERE D.PRHistoryKey = H.PRHistoryKey AND Responsible = 'E'))"},

    {"Payments and branches make the net", R"(
SELECT PRHistoryKey FROM PRHist H
WHERE CheckAmount <> (SELECT ISNULL(SUM(PayAmount), 0) FROM PRHistPaid P WHERE P.PRHistoryKey = H.PRHistoryKey)
OR CheckAmount <> (SELECT ISNULL(SUM(Amount), 0) FROM PRHistNet N WHERE N.PRHistoryKey = H.PRHistoryKey))"},

    {"A live check has one live entry in its checkbook, which its payments name", R"(
SELECT H.PRHistoryKey, K FROM (SELECT * FROM PRHist WHERE CheckbookKey > '' AND VOIDDATETIME IS NULL) H
FULL JOIN (SELECT PRHistoryKey, COUNT(*) N, SUM(Amount) A, MAX(RegisterKey) K FROM GL_CHECKBOOK_REGISTER
  WHERE IsVoid = 0 AND PRHistoryKey > 0 GROUP BY PRHistoryKey) R ON R.PRHistoryKey = H.PRHistoryKey
WHERE H.PRHistoryKey IS NULL OR ISNULL(N, 0) <> 1 OR A <> -CheckAmount
OR EXISTS (SELECT * FROM PRHistPaid P WHERE P.PRHistoryKey = H.PRHistoryKey AND ISNULL(CheckRegisterKey, 0) <> K))"},

    {"An entry of a checkbook is the sum of its details", R"(
SELECT RegisterKey FROM GL_CHECKBOOK_REGISTER R WHERE IsVoid <> CASE WHEN VoidDate IS NULL THEN 0 ELSE 1 END
OR Amount <> (SELECT ISNULL(SUM(Amount), 0) FROM GL_CHECKBOOK_REGISTER_DETAIL D WHERE checkbook_register_id = RegisterKey))"},

    {"A timecard line is paid once, and as it says", R"(
SELECT TCDetailKey FROM PRHistEarn E JOIN PRHist H ON H.PRHistoryKey = E.PRHistoryKey
JOIN AIM_TimecardDetail T ON TimecardDetailKey = TCDetailKey
WHERE VOIDDATETIME IS NULL GROUP BY TCDetailKey HAVING COUNT(*) > 1 OR SUM(Amount) <> MAX(ROUND(PayExtended, 2)))"},

    {"A timecard line is billed once", R"(
SELECT TimecardDetailKey FROM AR_INVOICE_DETAIL WHERE TimecardDetailKey > 0 AND VoidDate IS NULL
GROUP BY TimecardDetailKey HAVING COUNT(*) > 1)"},

    {"No line of a finished batch is forgotten", R"(
SELECT D.TimecardDetailKey FROM AIM_Batch B JOIN AIM_Timecard T ON T.BatchKey = B.BatchKey
JOIN AIM_TimecardDetail D ON D.TimecardKey = T.TimecardKey
WHERE PayrollStatus IN ('600', '700') AND PayExtended <> 0 AND VendorKey IS NULL
  AND NOT EXISTS (SELECT * FROM PRHistEarn WHERE TCDetailKey = D.TimecardDetailKey)
OR BillingStatus IN ('600', '700') AND BillExtended <> 0
  AND NOT EXISTS (SELECT * FROM AR_INVOICE_DETAIL L WHERE L.TimecardDetailKey = D.TimecardDetailKey))"},

    {"An invoice is the sum of its lines and the same as its document", R"(
SELECT I.DocumentKey FROM AR_INVOICE I LEFT JOIN AR_DOCUMENT D ON D.DocumentKey = I.DocumentKey
WHERE VoidDate IS NULL AND (I.Amount <> SalesAmount - DiscountAmount + TaxAmount OR ABS(I.Amount) <> D.Amount
OR I.Amount <> (SELECT ISNULL(SUM(ARAmount), 0) FROM AR_INVOICE_DETAIL L
  WHERE L.DocumentKey = I.DocumentKey AND L.VoidDate IS NULL)))"},

    {"What is open is the amount less what was written off and applied", R"(
SELECT DocumentKey FROM AR_DOCUMENT D WHERE AmountBalance < 0 OR AmountBalance <> CASE WHEN VoidDate IS NULL
  THEN Amount - CASE IsWriteOffRecovered WHEN 1 THEN 0 ELSE WriteOffAmount END
    - (SELECT ISNULL(SUM(X.Amount), 0) FROM AR_APPLY A JOIN AR_APPLY_DETAIL X ON apply_id = DetailKey
       WHERE D.DocumentKey IN (document_id, applied_document_id))
  ELSE 0 END)"},

    {"A customer owes what the open documents say", R"(
SELECT BillingProfileKey FROM AR_BILLING_PROFILE_SUMMARY S
WHERE Balance <> AgingBin1 + AgingBin2 + AgingBin3 + AgingBin4 OR Balance <> (SELECT ISNULL(SUM(
  CASE WHEN DocumentKey LIKE 'CRM%' OR DocumentKey LIKE 'PMT%' THEN -AmountBalance ELSE AmountBalance END), 0)
  FROM AR_DOCUMENT D WHERE D.BillingProfileKey = S.BillingProfileKey))"},

    {"We owe a vendor what the open documents say", R"(
SELECT document_id FROM AP_DOCUMENT D WHERE Balance <> CASE WHEN VoidDate IS NULL THEN Amount
  + (SELECT ISNULL(SUM(Amount + discount_amount), 0) FROM AP_APPLY WHERE applied_document_id = D.document_id)
  - (SELECT ISNULL(SUM(Amount), 0) FROM AP_APPLY A WHERE ISNULL(from_document_id, A.document_id) = D.document_id)
  ELSE 0 END)"},

    {"Every event balances", R"(
SELECT source_key FROM GL_SUBLEDGER GROUP BY module, batch_id, source_key, post_date HAVING SUM(Amount) <> 0)"},

    {"What is void or gone leaves nothing on any account", R"(
SELECT source_key FROM GL_SUBLEDGER WHERE module + source_key NOT IN (
  SELECT 'PR' + RTRIM(PRHistoryKey) FROM PRHist WHERE VOIDDATETIME IS NULL
  UNION ALL SELECT 'AR' + DocumentKey FROM AR_DOCUMENT WHERE VoidDate IS NULL
  UNION ALL SELECT 'AP' + RTRIM(document_id) FROM AP_DOCUMENT WHERE VoidDate IS NULL)
GROUP BY module, source_key, Account HAVING SUM(Amount) <> 0)"},

    {"Wages payable are the checks that are out", R"(
SELECT PRHistoryKey FROM PRHist WHERE CheckbookKey > ''
AND CASE WHEN VOIDDATETIME IS NULL THEN -CheckAmount ELSE 0 END <> (SELECT ISNULL(SUM(Amount), 0) FROM GL_SUBLEDGER
  WHERE module = 'PR' AND source_key = RTRIM(PRHistoryKey) AND posting_id = 'PR-WAGES-CR'))"},

    {"Receivables, payables and undeposited payments are what their accounts say", R"(
SELECT P FROM (
  SELECT 'AR-RECEIVABLE' P, Balance B FROM AR_BILLING_PROFILE_SUMMARY
  UNION ALL SELECT 'AP-PAYABLE', -Balance FROM AP_DOCUMENT
  UNION ALL SELECT 'AR-UNDEPOSITED', Amount + amount_transfer FROM AR_PAYMENT WHERE checkbook_register_id IS NULL
  UNION ALL SELECT CASE Type WHEN 'AP' THEN 'AP-PAYABLE' ELSE 'AR-UNDEPOSITED' END, Amount FROM GL_CHECKBOOK_REGISTER
    WHERE Type IN ('AP', 'AR') AND IsVoid = 0
  UNION ALL SELECT posting_id, -Amount FROM GL_SUBLEDGER) X
WHERE P IN ('AR-RECEIVABLE', 'AP-PAYABLE', 'AR-UNDEPOSITED') GROUP BY P HAVING SUM(B) <> 0)"},

    {"Journals balance in each company", R"(
SELECT journal_id FROM GL_PENDING_TRANSACTION WHERE journal_id IN (SELECT journal_pending FROM GL_SUBLEDGER)
GROUP BY journal_id, Corporation HAVING SUM(dr_amount) <> SUM(cr_amount)
UNION ALL SELECT journal_id FROM GL_TRANSACTION GROUP BY journal_id, Corporation, transaction_date
HAVING SUM(dr_amount) <> SUM(cr_amount))"},

    {"Posted lines are in the ledger", R"(
SELECT journal_posted FROM GL_SUBLEDGER S WHERE journal_posted > 0 GROUP BY journal_posted, Account
HAVING SUM(Amount) <> (SELECT ISNULL(SUM(dr_amount - cr_amount), 0) FROM GL_TRANSACTION T
  WHERE journal_id = journal_posted AND T.Account = S.Account))"},

    {"Posted cash is in the ledger", R"(
SELECT J FROM (SELECT cm_journal_posted J, CheckbookKey K, Amount A FROM GL_CHECKBOOK_REGISTER
  UNION ALL SELECT cm_void_journal_posted, CheckbookKey, -Amount FROM GL_CHECKBOOK_REGISTER) R
JOIN (SELECT CheckbookKey, ISNULL(account, (SELECT Account FROM GL_POSTING_DEFAULT WHERE posting_id = 'CM-CHECKING'))
  account FROM GL_CHECKBOOK) B ON CheckbookKey = K WHERE J > 0 GROUP BY J, B.account
HAVING SUM(A) <> (SELECT ISNULL(SUM(dr_amount - cr_amount), 0) FROM GL_TRANSACTION T
  WHERE journal_id = J AND T.Account = B.account))"},

    {"A timecard batch names its payroll and its invoices exactly while it has them", R"(
SELECT BatchKey FROM AIM_Batch WHERE PayrollStatus IN ('600', '700') AND PayrollBatchKey IS NULL
OR BillingStatus IN ('600', '700') AND InvoiceBatchKey IS NULL OR PayrollStatus IN ('0', '7', '8') AND PayrollBatchKey > 0
OR BillingStatus IN ('0', '1', '7', '8') AND InvoiceBatchKey > 0)"},
};
} // namespace

void ExpectMoneyHolds(TJexDatabase &database)
{
    for (const Rule &rule : Rules) {
        const QList<QStringList> broken = database.GetRows(QString::fromLatin1(rule.Broken).trimmed());
        if (broken.isEmpty())
            continue;
        QStringList first;
        for (const QStringList &record : broken.first(std::min<qsizetype>(broken.size(), 5)))
            first << record.join(u' ');
        ADD_FAILURE() << rule.Name << ": " << broken.size() << " records break it, first "
                      << first.join(QStringLiteral(", ")).toStdString();
    }
}
