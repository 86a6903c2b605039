// The sample agency closes December: everything reaches the ledger once, and the ledger agrees with all other books.
#include "ledger/Books.h"
#include "ledger/banks/banks.h"
#include "payroll/PayrollTest.h"

using namespace Books;

namespace
{
class December : AtNewYear, public PayrollTest
{
protected:
    static QString Balance(int account, const char *day = "12/31/2026")
    {
        return Books::Balance(account, day).ToString();
    }
    static QString Total(const QString &report, int column) { return Books::Total(report, column).ToString(); }
    static QString Sum(const QString &select) { return Books::Sum(select).ToString(); }
    static void PostAll() { Books::PostAll("12/31/2026"); }
};

TEST_F(December, IsClosed)
{
    // The last week is paid and billed on its last day.
    Take();
    Print(Calculate(QDate(2026, 12, 31)), 40001);
    db1->ExecuteCommand("UPDATE AIM_Batch SET BillingStatus = '1', ApprovedForBillingSPID = @@SPID WHERE BatchKey = 7");
    Do("EXECUTE AR_INVOICE_BUILD '12/31/2026', 1");

    // A customer pays an invoice of the beginning of the month, and the check goes to the bank.
    const QString payments = Value("EXEC BATCH_ADD 'AR-PAYMENT', 'December'");
    db1->ExecuteCommand(
        "INSERT INTO AR_PENDING_PAYMENT (document_id, primary_billing_id, document_date, Amount, Checkbook, "
        "PAYMENT_METHOD, batch_id) VALUES ('PMT900000000001', '00000019', '12/30/2026', 4954.20, 'PAYROLL', 'CK', " +
        payments +
        ") INSERT INTO AR_PENDING_PAYMENT_APPLY (document_id, applied_document_id, Amount) VALUES ('PMT900000000001', 'IVC000000000030', 4954.20)");
    Do("EXECUTE AR_PAYMENT_APPROVE " + payments);
    db1->ExecuteCommand("UPDATE AR_PAYMENT SET checkout_spid = @@SPID WHERE checkbook_register_id IS NULL");
    Do("EXECUTE AR_PAYMENT_DEPOSIT '12/31/2026'");

    // The landlord sends a bill and is paid by hand; the bank takes its fee, and its statement is compared.
    Payable("AP-INVOICE", "INV", "1200", "12/29/2026");
    Payable("AP-PAY-MANUAL", "PYM", "-800", "12/29/2026", nullptr, "'OPERATING', '5001'");
    const int fee = WriteRegister(
        "INSERT INTO #register_entry (entry_id, CheckbookKey, Type, checkdate, CheckNumber, PAYEE, Amount, "
        "TAX_GROUP, branch_id) VALUES (1, 'OPERATING', 'M', '12/31/2026', 'FEE', 'Bank', -12.50, 'LARK', 'PEO') "
        "INSERT INTO #register_detail (entry_id, branch_id, Category, Amount) SELECT 1, 'PEO', Code, -12.50 "
        "FROM GL_CHECKBOOK_CATEGORY WHERE Description = 'Bank charges' ");
    Do(Sql("UPDATE GL_CHECKBOOK_REGISTER SET ReconcileStatus = 'C' WHERE RegisterKey = ? "
           "EXEC GL_FINISH_RECONCILE '''OPERATING''', 1",
           fee));

    PostAll();
    EXPECT_EQ(Balance(0), "0.00") << "debits and credits";
    EXPECT_EQ(Balance(1000), Sum("SELECT SUM(Amount) FROM GL_CHECKBOOK_REGISTER "
                                 "WHERE IsVoid = 0 AND checkdate <= '12/31/2026'"))
        << "the checkbooks";
    EXPECT_EQ(Balance(1100), Sum("SELECT SUM(Balance) FROM AR_BILLING_PROFILE_SUMMARY")) << "the customers";
    EXPECT_EQ(Balance(2000), Sum("SELECT -SUM(Balance) FROM AP_DOCUMENT")) << "the vendors";
    EXPECT_EQ(Balance(2100), "0.00") << "everybody has his wages";
    EXPECT_EQ(Balance(4000), Sum("SELECT -SUM(SalesAmount) FROM AR_INVOICE")) << "the invoices";
    EXPECT_EQ(Balance(7100), "12.50");
    EXPECT_EQ(Total("EXEC RP_AR005 '11/1/2026', '12/31/2026', '(ALL)'", 5),
              Total("EXEC RP_PR001 '11/1/2026', '12/31/2026', '(ALL)'", 10))
        << "the employer's taxes of each customer";
    for (const char *day : {"12/9/2026", "12/15/2026", "12/29/2026", "12/30/2026", "12/31/2026"}) {
        EXPECT_EQ(Balance(1100, day), Total(Sql("EXEC RP_AR002 ?, '(ALL)'", day), 6)) << "open invoices on " << day;
        EXPECT_EQ(Balance(1100, day),
                  Total(Sql("EXEC RP_EXPSTATE 0, '', 0, '', 0, 0, 0, 0, 0, ?, 'ALL', 'ALL'", day), 21))
            << "statements of " << day;
        EXPECT_EQ(Balance(2000, day),
                  (Currency() - *Currency::FromText(Total(Sql("EXEC RP_AP001 ?", day), 7))).ToString())
            << "open bills on " << day;
    }

    // The year is closed, closed again after a late bill, and opened by an opposite entry.
    const QString profit = Sum("SELECT SUM(T.dr_amount - T.cr_amount) FROM GL_TRANSACTION T "
                               "JOIN GL_ACCOUNT A ON A.Account = T.Account "
                               "WHERE A.Category >= 400 AND T.Corporation = 1");
    Post(Value("EXEC GL_CLOSE_YEAR 1, 2026, 3500"));
    EXPECT_EQ(Balance(4000), "0.00");
    EXPECT_EQ(Balance(3500), profit);
    Payable("AP-INVOICE", "INV", "100", "12/29/2026");
    const QString late = Value("EXEC GL_BATCH_PREPARE_AP '(ALL)', '1/1/2000', '12/31/2026', 'Late'");
    EXPECT_EQ(Value("UPDATE GL_PENDING_BATCH SET Status = 'A', approved_user = 'PAULA' WHERE batch_id = " + late +
                    " EXEC GL_BATCH_POST " + late),
              "12/31/2026")
        << "to be closed again";
    const QString closing = Value("EXEC GL_CLOSE_YEAR 1, 2026, 3500");
    Payable("AP-INVOICE", "INV", "50", "12/30/2026");
    PostAll();
    EXPECT_TRUE(Value("SELECT dbo.LedgerBatchProblem(" + closing + ")").contains("close it again"));
    db1->ExecuteCommand("UPDATE GL_PERIOD SET gl_closed = 1"); // for all but the year's own closing
    Post(Value("EXEC GL_CLOSE_YEAR 1, 2026, 3500"));
    EXPECT_EQ(Balance(6000), "0.00");
    db1->ExecuteCommand("UPDATE GL_PERIOD SET gl_closed = 0");
    const QString again =
        Value("DECLARE @batch int "
              "SELECT T.transaction_date AS post_date, T.Corporation AS corporation, T.Department AS department, "
              "T.Account, T.Subaccount, T.cr_amount - T.dr_amount AS Amount INTO #gl_line FROM GL_TRANSACTION T "
              "JOIN GL_JOURNAL J ON J.journal_id = T.journal_id JOIN GL_BATCH B ON B.batch_id = J.batch_id "
              "WHERE B.Source = 'CLOSE' CREATE TABLE #gl_journal (post_date datetime, journal_id int) "
              "EXEC GL_BATCH_MAKE 'GLM', 1, 'Opened again', @batch OUTPUT SELECT @batch");
    Post(again);
    EXPECT_EQ(Balance(3500), "0.00");
    EXPECT_EQ(Balance(4000), Sum("SELECT -SUM(SalesAmount) FROM AR_INVOICE"));

    const char *const insured = "EXEC RP_PR005 '12/1/2026', '12/31/2026', '(ALL)'";
    const QString wages = Total(insured, 7);
    EXPECT_NE(wages, "0.00");
    db1->ExecuteCommand("UPDATE CodePayBill SET IsSubjectWC = 0"); // from the new year on
    EXPECT_EQ(Total(insured, 7), wages) << "the insurer was told so";
}
} // namespace
