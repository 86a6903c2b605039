// January of the sample agency, by three people: an applicant comes to work, and what he and othis do in four weeks
// is paid, billed, complained about, taxed and closed. At the end the owner's reports and the books say the same.
#include "backoffice/timecards/Batches.h"
#include "backoffice/timecards/Timecard.h"
#include "employees/import/ResumeImport.h"
#include "history/MergeFields.h"
#include "ledger/Books.h"
#include "payroll/HiringTest.h"

using namespace Books;

namespace
{
constexpr char Before[] = "12/31/2026", End[] = "1/31/2027";

class Month : AtNewYear, public HiringTest
{
protected:
    // The answer is the new employee.
    QString TakeApplication(const char *resume)
    {
        InDialog([=](TForm &form) {
            auto &wizard = static_cast<TSingleResumeImportForm &>(form);
            Type(&wizard, "SourceDocumentFile", QStringLiteral(KORVEL_SOURCE_DIR "/tests/employees/resumes/") + resume);
            ChooseRequired(wizard);
            for (QPushButton *step : {wizard.btnNext, wizard.btnNext, wizard.btnSave})
                Click(step);
            wizard.Close();
        });
        OpenScreen(TLoader::ExecuteResumeImport);
        EXPECT_EQ(TakeMessages(), "");
        return Stored("SELECT MAX(Employee_ID) FROM EmployeeMaster");
    }
    // Forty hours each, paid and billed on the week's Friday.
    static void Work(const QStringList &assignments, QDate friday)
    {
        const int batch = Value("INSERT INTO AIM_Batch (BatchType, Comment, ProfitCenterKey, Frequency) "
                                "VALUES ('T', 'January', 'PEO', 'W') SELECT CONVERT(int, SCOPE_IDENTITY())")
                              .toInt();
        for (const QString &assignment : assignments) {
            TTimecard card(batch, "T");
            card.ChooseRecord(assignment);
            card.WeekEnding = friday.addDays(2);
            card.Lines.Enter({0, TimecardColumn::PayUnits}, 40);
            card.Save();
        }
        EXPECT_TRUE(ProcessBatch(QString::number(batch)));
        Take(batch);
        Print(Calculate(friday), 40000 + 100 * batch);
        db1->ExecuteCommand(
            Sql("UPDATE AIM_Batch SET BillingStatus = '1', ApprovedForBillingSPID = @@SPID WHERE BatchKey = ?", batch));
        Do(Sql("EXECUTE AR_INVOICE_BUILD ?, 1", friday));
    }
    // What an account has moved in January.
    static Currency Moved(int account) { return Balance(account, End) - Balance(account, Before); }
};

TEST_F(Month, OfAnAgency)
{
    db1->ExecuteCommand("UPDATE EmployeeMaster SET Phone = '' WHERE Phone = '3095557873'"); // his, in the résumé
    LogIn("OWEN");
    const QString employee = TakeApplication("Marchetti.pdf");
    EnterPayrollMaster(employee);
    const QString order = Value("SELECT MIN(Order_ID) FROM OrderMaster "
                                "WHERE OrderType = 'T' AND Status = '1' AND Start_DateTime < '1/5/2027' "
                                "AND End_Estimate_Date > '1/31/2027' AND IsJobLibrary = 0");
    Place(employee, order);
    const QString his = Value(Sql("SELECT MAX(Assignment_ID) FROM OrderAssignment WHERE Employee_ID = ?", employee));
    const TMergedText confirmation =
        MergeMessage("$$$EmployeeFirstName$$$ will be at $$$CustomerName$$$.", ctAssignment, his);
    EXPECT_TRUE(confirmation.Text.startsWith("Hector will be at ") && confirmation.Missing.isEmpty())
        << confirmation.Text.toStdString();

    LogIn("PAULA");
    const QStringList people =
        db1->GetOneColumn("SELECT TOP 9 MIN(A.Assignment_ID) FROM OrderAssignment A "
                          "JOIN AIM_Timecard T ON T.AssignmentKey = A.Assignment_ID WHERE T.BatchKey = 7 "
                          "GROUP BY A.Employee_ID ORDER BY 1",
                          1)
        << his;
    for (const int day : {8, 15, 22, 29})
        Work(people, QDate(2027, 1, day));
    EXPECT_EQ(Stored(Sql("SELECT COUNT(*) FROM PRHist H JOIN OrderAssignment A ON A.Employee_ID = H.EmployeeKey "
                         "WHERE A.Assignment_ID = ? AND H.GROSS = 40 * A.RateRGPay AND H.CheckAmount < H.GROSS",
                         his)),
              "4");

    // His customer doesn't pay for his third week, but for everything else.
    const QString complaint = Sql("FROM AR_INVOICE_DETAIL D JOIN AR_INVOICE I ON I.DocumentKey = D.DocumentKey "
                                  "JOIN AIM_TimecardDetail L ON L.TimecardDetailKey = D.TimecardDetailKey "
                                  "JOIN AIM_Timecard T ON T.TimecardKey = L.TimecardKey "
                                  "WHERE T.AssignmentKey = ? AND I.DocumentDate = '1/22/2027'",
                                  his);
    Do("DECLARE @invoice char(15), @line int SELECT @invoice = D.DocumentKey, @line = D.SequenceKey " + complaint +
       " EXECUTE AR_INVOICE_VOID_ITEM @invoice, @line, NULL, NULL, 'PAULA'");
    const QString open = Sql("FROM AR_DOCUMENT "
                             "WHERE AmountBalance > 0 "
                             "AND BillingProfileKey = (SELECT BillingProfileKey FROM OrderMaster WHERE Order_ID = ?)",
                             order);
    Do("DECLARE @batch int CREATE TABLE #batch (BatchKey int) INSERT INTO #batch "
       "EXEC BATCH_ADD 'AR-PAYMENT', 'January' SELECT @batch = BatchKey FROM #batch "
       "INSERT INTO AR_PENDING_PAYMENT (document_id, primary_billing_id, document_date, Amount, Checkbook, "
       "PAYMENT_METHOD, batch_id) "
       "SELECT 'PMT900000000001', MIN(BillingProfileKey), '1/30/2027', SUM(AmountBalance), 'OPERATING', 'CK', @batch " +
       open +
       " INSERT INTO AR_PENDING_PAYMENT_APPLY (document_id, applied_document_id, Amount) "
       "SELECT 'PMT900000000001', DocumentKey, AmountBalance " +
       open + " EXECUTE AR_PAYMENT_APPROVE @batch");
    EXPECT_EQ(Stored("SELECT COUNT(*) " + open), "0");
    db1->ExecuteCommand("UPDATE AR_PAYMENT SET checkout_spid = @@SPID WHERE checkbook_register_id IS NULL");
    Do("EXECUTE AR_PAYMENT_DEPOSIT '1/30/2027'");

    // The taxes of all wages so far are paid; the bank's statement has everything.
    PostAll(End);
    const Currency taxes = Currency() - Balance(2200, End);
    Payable("AP-INVOICE", "INV", taxes.ToString(), End, "Payroll taxes");
    Payable("AP-PAY-MANUAL", "PYM", (Currency() - taxes).ToString(), End, nullptr, "'OPERATING', '5002'");
    Do("UPDATE PRHistPaid SET ReconcileStatus = 'C' UPDATE GL_CHECKBOOK_REGISTER SET ReconcileStatus = 'C' "
       "EXEC GL_FINISH_RECONCILE 'OPERATING,PAYROLL', 1");
    EXPECT_EQ(Stored("SELECT COUNT(*) FROM GL_CHECKBOOK_REGISTER WHERE ReconcileStatus <> 'R'"), "0");
    PostAll(End);

    LogIn("RUTH");
    const auto report = [](const char *name, int column) {
        return Total(QString("EXEC %1 '1/1/2027', '1/31/2027', '(ALL)'").arg(name), column).ToString();
    };
    EXPECT_EQ(report("RP_AR001", 4), (Currency() - Moved(4000)).ToString()) << "sales";
    EXPECT_EQ(report("RP_PR001", 5), Moved(5000).ToString()) << "wages";
    EXPECT_EQ(report("RP_PR001", 10), (Moved(5100) + Moved(5200)).ToString()) << "the employer's taxes";
    EXPECT_EQ(Total("EXEC RP_AP002 '1/1/2027', '1/31/2027', ''", 7).ToString(),
              Sum("SELECT -SUM(Amount) FROM GL_CHECKBOOK_REGISTER WHERE Type = 'AP'").ToString());
    EXPECT_EQ(Balance(1000, End).ToString(), Sum("SELECT SUM(Amount) FROM GL_CHECKBOOK_REGISTER").ToString());
    for (const int account : {0, 1010, 2000, 2100, 2200})
        EXPECT_EQ(Balance(account, End).ToString(), "0.00") << account;
}
} // namespace
