// The week of a payroll clerk at the screens: batches, timecards, proofing, approval.
#include "backoffice/center/ControlCenter.h"
#include "backoffice/imports/FileImportForm.h"
#include "backoffice/timecards/BatchForm.h"
#include "backoffice/timecards/SideDialogs.h"
#include "backoffice/timecards/TimecardEntry.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "platform/forms/Messages.h"
#include "platform/system/SaveFile.h"
#include "support/AgencyTest.h"
#include "support/Money.h"

#include <QApplication>
#include <QComboBox>
#include <QElapsedTimer>
#include <QTest>
#include <QTimer>

namespace
{
class BackofficeScreens : public AgencyTest
{
protected:
    BackofficeScreens() { JexSecurityManager.Initialize(*db1); }
    static QString Value(const QString &select) { return db1->ExecuteCommand(select).trimmed(); }

    // Looks at the next modal screen and works with it.
    void With(const char *picture, std::function<void(TForm &)> work)
    {
        WhenModal([=, work = std::move(work)](TForm &dialog) {
            WaitFor(dialog);
            if (*picture) {
                SavePicture(&dialog, QString("Backoffice") + picture);
                EXPECT_EQ(LayoutFaults(&dialog), "") << picture;
            }
            work(dialog);
        });
    }
    // The next dialog opens before the last one is quite gone.
    static void WaitFor(TForm &dialog)
    {
        for (int i = 0; i < 200 && !dialog.isActiveWindow(); ++i)
            Serve();
    }
    static void Command(TForm &form, const char *caption, const char *item = nullptr)
    {
        TJexSmoothMenu *menu = form.Find<TJexSmoothMenu>("mnuMain");
        TMenuItem *top = menu->MenuItemByCaption(caption),
                  *command = top && item ? top->SubMenuItemByCaption(item) : top;
        ASSERT_TRUE(command && command->Enabled()) << caption << ' ' << (item ? item : "");
        item ? command->OnClick() : menu->Click(command);
        Serve();
    }
    // Those whose timecard needs nothing but their number.
    static QStringList People()
    {
        return db1->GetOneColumn(
            Sql("SELECT A.Employee_ID FROM OrderAssignment A JOIN OrderMaster O ON O.Order_ID = A.Order_ID "
                "WHERE A.End_Actual_Date IS NULL AND A.Start_DateTime < ? AND O.branch_id = 'SPR' "
                "GROUP BY A.Employee_ID HAVING COUNT(*) = 1 ORDER BY 1",
                Sunday()),
            1);
    }
    static auto ShowBatch()
    {
        auto batch = MakeDialog<TBatchForm>();
        batch->Open(7, QDate::fromString(Sunday(), "M/d/yyyy"), false);
        batch->Show();
        return batch;
    }
    static void Keys(const char *text)
    {
        for (const char *key = text; *key; ++key)
            Press(*key == '\n' ? Qt::Key_Return : *key);
    }
};

TEST_F(BackofficeScreens, AWeekIsEnteredProofedAndApproved)
{
    for (const auto &[key, report] :
         {std::pair("TemplateForDetails", "PROOF.RPT"), {"TemplateForErrors", "AID002.RPT"}})
        db1->ExecuteCommand(Sql("EXECUTE JexConfigWriteString ?, ?", QString("TimecardManager\\Proof\\") + key,
                                QString(KORVEL_SOURCE_DIR "/resources/reports/") + report));
    const QStringList people = People();
    ASSERT_GE(people.size(), 3);
    db1->ExecuteCommand("EXECUTE JexConfigWriteString 'TimeCardManager\\InputSettings\\EnableCheckHandling', 'Yes' "
                        "UPDATE CodePRCheckHandling SET IsVisible = 0");
    const auto handling = [&] {
        return Value(Sql("SELECT CheckHandlingCode FROM EmployeePRMaster WHERE Employee_ID = ?", people[0]));
    };
    const QString before = handling();
    EXPECT_NE(before, "");
    LogIn("PAULA");
    OpenScreen(TLoader::LoadBrevaneControlCenter);
    auto *center = dynamic_cast<TfrmBrevaneControlCenter *>(OpenForms().back());
    ASSERT_TRUE(center);
    SavePicture(center, "BackofficeControlCenter");
    EXPECT_EQ(LayoutFaults(center), "");

    With("BatchHeader", [&](TForm &header) {
        header.Find<TJexCombo>("pdcbBranch")->SelectCode("SPR");
        Type(&header, "pdmeDescription", "Week 53");
        Command(header, "Save");
    });
    With("Batch", [&](TForm &batch) {
        With("Timecard", [&](TForm &entry) {
            Keys(people[0].trimmed().toLatin1() + "\n40\n2\n");
            SavePicture(&entry, "BackofficeTimecardEntered");
            Keys("*");
        });
        With("", [&](TForm &) { Keys(people[1].trimmed().toLatin1() + "\n38.5\n/"); });
        With("", [&](TForm &entry) {
            EXPECT_EQ(TextOf(&entry, "dfEmployeeKey"), people[1].trimmed()) << "the slash goes on with the same person";
            Press(Qt::Key_Escape);
        });
        Press(Qt::Key_Insert);
        SavePicture(&batch, "BackofficeBatchEntered");
        EXPECT_EQ(TextOf(&batch, "lblCount").left(12), "2 Timecards ");
        EXPECT_EQ(handling(), before) << "the list no longer offers it";
        With("Proof", [](TForm &report) { report.Close(); });
        if (QDate::currentDate().dayOfWeek() != Qt::Sunday)               // on which another week ends
            With("ProofWarnings", [](TForm &report) { report.Close(); }); // this one was entered before
        Command(batch, "Preview Proofing Report");
        EXPECT_EQ(TextOf(&batch, "lblPayrollStatus"), "Proofing OK");
        Command(batch, "Approve Batch", "Approve for Payroll and Billing");
        EXPECT_EQ(TextOf(&batch, "lblBillingStatus"), "Approved");
        batch.Close();
    });
    center->pdcbUser->SelectCode("RUTH"); // the new batch isn't in this list
    Press(Qt::Key_F4);                    // a new batch of this page
    EXPECT_EQ(TakeMessages(), "");
    SavePicture(center, "BackofficeControlCenterFilled");
    center->BatchView->setFocus();
    center->BatchView->SetRow(1);
    Press(Qt::Key_Down);
    EXPECT_EQ(center->BatchView->Row(), 2);

    Command(*center, "Payroll", "Calculate Payroll");
    EXPECT_EQ(TakeMessages().left(41), "There are no batches that are approved an");
    Command(*center, "Payroll", "Approved");
    With("", [](TForm &run) { run.Close(); });
    Command(*center, "Payroll", "Calculate Payroll");
    ExpectMoneyHolds(*db1);
}

// What somebody else works on is left alone, and is no reason to leave the others.
TEST_F(BackofficeScreens, ABatchThatAColleagueHasStaysHis)
{
    for (const char *name : {"One", "Two", "Three"})
        db1->ExecuteCommand(Sql("INSERT INTO AIM_Batch (BatchType, PayrollStatus, BillingStatus, Comment, "
                                "ProfitCenterKey, CreateUser) VALUES ('T', '0', '0', ?, 'SPR', 'PAULA')",
                                name));
    LogIn("PAULA");
    OpenScreen(TLoader::LoadBrevaneControlCenter);
    auto *center = dynamic_cast<TfrmBrevaneControlCenter *>(OpenForms().back());
    ASSERT_TRUE(center);
    db1->ExecuteCommand("INSERT INTO AIM_Batch (BatchType, PayrollStatus, BillingStatus, Comment, ProfitCenterKey, "
                        "CreateUser) VALUES ('T', '0', '0', 'Hours of a void check', 'SPR', 'PAULA')");
    PostMessage(center, TimecardsCopied);
    Serve();
    EXPECT_GT(center->BatchView->FindRow(3, Value("SELECT MAX(BatchKey) FROM AIM_Batch")), 0);
    const auto batches = [] { return Value("SELECT COUNT(*) FROM AIM_Batch WHERE ApprovedForPayrollSPID = @@SPID"); };
    const QString taken = Value("SELECT BatchKey FROM AIM_Batch WHERE Comment = 'Two'");
    const int editing =
        Value("SELECT COUNT(*) FROM AIM_Batch WHERE PayrollStatus = '0' AND CreateUser = 'PAULA'").toInt();
    const TLockHandle lock = db1->SQLCheckOut("TIMESLIP_BATCH", taken);
    Command(*center, "Payroll", "Editing");
    EXPECT_EQ(TakeShown().section(" by ", 0, 0), "Timecard batch number " + taken + " is in use");
    EXPECT_EQ(batches(), QString::number(editing - 1));
    const auto colleague = Connect(); // who has opened one while the connection was lost
    colleague->ExecuteCommand(Sql("UPDATE CFG_LOCK SET Host_ID = ? WHERE TABLE_NAME = 'TIMESLIP_BATCH' AND ID = ?",
                                  colleague->GetHostID(),
                                  Value("SELECT BatchKey FROM AIM_Batch WHERE Comment = 'One'")));
    center->ConnectionReplaced();
    EXPECT_TRUE(TakeShown().contains(" is in use by "));
    EXPECT_EQ(batches(), QString::number(editing - 2));

    Command(*center, "Payroll", "Unselect All Batches");
    EXPECT_EQ(batches(), "0");
    center->BatchView->SetRow(center->BatchView->FindRow(3, taken));
    center->EnableDisable();
    Answer(mrYes);
    EXPECT_THROW(Command(*center, "Payroll", "Recast Batch"), ESQLError) << "while he enters its hours";
    TakeShown();
    TakeMessages();
    db1->SQLCheckIn(lock);
    db1->ExecuteCommand(Sql("EXECUTE JexAIM_BatchDelete ?", taken.toInt()));
    center->BatchView->setFocus();
    Press(Qt::Key_Return);
    EXPECT_EQ(TakeMessages(), "Someone else has deleted batch " + taken + '.');
    EXPECT_LT(center->BatchView->FindRow(3, taken), 1);
}

// Their clerks may still need them in the list.
TEST_F(BackofficeScreens, CompletedBatchesOfClosedBranchesStay)
{
    Configure("Security\\BranchFilter", "BRANCH");
    db1->ExecuteCommand("UPDATE AIM_Batch SET ProfitCenterKey = 'CHA' WHERE BatchKey = 1");
    LogIn("PAULA");
    db1->ExecuteCommand("EXECUTE BID_UPDATE_TIMECARDHISTORY 1");
    EXPECT_EQ(db1->GetOneColumn("SELECT BatchKey FROM AIM_Batch WHERE IsArchived = 0 ORDER BY BatchKey", 1),
              QStringList({"1", "7"}));
}

// From one save to the next empty timecard, and from an employee's number to the hours: nobody waits.
TEST_F(BackofficeScreens, HundredTimecardsWithoutAWait)
{
    const QStringList people = People();
    std::vector<qint64> waits;
    QElapsedTimer clock;
    constexpr int count = 100;
    for (int i = 0; i <= count; ++i)
        WhenModal([&, i](TForm &entry) {
            if (i > 0)
                waits.push_back(clock.elapsed());
            if (i == count)
                return Press(Qt::Key_Escape);
            WaitFor(entry);
            Keys(people[i % people.size()].trimmed().toLatin1());
            clock.start();
            Press(Qt::Key_Return);
            waits.push_back(clock.elapsed());
            Keys("40\n2\n");
            clock.start();
            Press('*');
        });
    db1->ExecuteCommand("DELETE FROM AIM_Timecard WHERE BatchKey = 7");
    const auto batch = ShowBatch();
    batch->lvTimecards->setFocus();
    Serve();
    Press(Qt::Key_Insert);
    EXPECT_EQ(batch->lvTimecards->RowCount(), count + 1);
    std::ranges::sort(waits);
    ASSERT_EQ(waits.size(), std::size_t(2 * count));
    printf("Waits while entering timecards: usually %lld ms, at most %lld ms\n", waits[count], waits.back());
    EXPECT_LT(waits[count], 200 * Slowness);
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(BackofficeScreens, HoursAreNotLostByClosing)
{
    const auto batch = ShowBatch();
    const auto hours = [] { return Value("SELECT SUM(PayUnits) FROM AIM_TimecardDetail WHERE TimecardKey = 350"); };
    ASSERT_EQ(hours(), "36.0000");
    const auto edit = [&](std::initializer_list<int> answers, const char *keys) {
        With("", [this, answers, keys](TForm &entry) {
            Keys(keys);
            for (const int answer : answers) {
                if (answer != mrNone)
                    Answer(answer);
                Press(Qt::Key_Escape);
                EXPECT_EQ(entry.ModalResult() == mrNone, answer == mrCancel || answer == mrYesToAll);
            }
        });
        return batch->OpenTimecard("350") == TEntered::Stored;
    };
    EXPECT_FALSE(edit({mrNone}, "\n\n")) << "nothing was changed";
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_FALSE(edit({mrCancel, mrNo}, "20\n"));
    EXPECT_EQ(hours(), "36.0000");
    EXPECT_TRUE(edit({mrYes}, "20")) << "also what is still being typed";
    EXPECT_EQ(hours(), "20.0000");
    EXPECT_EQ(TakeMessages().count("Save changes?"), 3);

    // Nobody is paid less than nothing, unless advances are set up.
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = '' WHERE ConfigKey LIKE '%PRAdvance%Code'");
    With("", [](TForm &entry) {
        Keys("-4\n*");
        EXPECT_EQ(entry.ModalResult(), mrNone);
        Keys("8\n*");
    });
    EXPECT_EQ(batch->OpenTimecard("350"), TEntered::Stored);
    EXPECT_EQ(TakeMessages(), "Administrative settings are required for negative values to be saved.");
    EXPECT_EQ(hours(), "8.0000");
    EXPECT_FALSE(edit({mrYesToAll, mrNo}, "-4\n")) << "who saves without a question is asked when that is refused";
    EXPECT_EQ(hours(), "8.0000");
    TakeMessages();
    EXPECT_TRUE(edit({mrNone}, "9\n")) << "and not with the next timecard";
    EXPECT_EQ(TakeMessages(), "");
}

// The agency has two companies. What is deducted once is proposed for the one whose check takes it.
TEST_F(BackofficeScreens, ADeductionIsForTheCompanyThatPaysTheTimecard)
{
    db1->ExecuteCommand("INSERT INTO PR_TAX_GROUP (PRTaxGroupKey, CompanyName1) VALUES ('OAK', 'Oak Staffing') "
                        "UPDATE CFG_BranchProfile SET PRTaxGroupKey = 'OAK' WHERE Branch_ID = (SELECT O.branch_id "
                        "FROM AIM_Timecard T JOIN OrderMaster O ON O.Order_ID = T.OrderKey WHERE TimecardKey = 350)");
    const auto batch = ShowBatch();
    With("", [this](TForm &entry) {
        With("DeductionOfTwoCompanies", [](TForm &deduction) {
            EXPECT_EQ(deduction.Find<TJexCombo>("pdcmbPRTaxGroupKey")->GetCDCode(), "OAK");
            deduction.Close();
        });
        Command(entry, "Add Deduction");
        entry.Close();
    });
    batch->OpenTimecard("350");
}

TEST_F(BackofficeScreens, ExpectedTimecardsAreEnteredOneAfterAnother)
{
    db1->ExecuteCommand("DELETE FROM AIM_Timecard WHERE BatchKey = 7");
    const auto batch = ShowBatch();
    With("TimecardGroup", [](TForm &group) { Command(group, "Select"); });
    With("ExpectedTimecards", [this](TForm &expected) {
        auto *list = expected.Find<TJexGridSQL>("viewGridSQL");
        expected.Find<TJexPopupMenu>("popRows")->ItemByCaption("Select All for Email")->trigger();
        EXPECT_GT(list->ColumnCheckCount("Email ?"), 0);
        WhenModal([](TForm &mail) { mail.Close(); });
        Command(expected, "EMail Selected");
        EXPECT_EQ(list->ColumnCheckCount("Email ?"), 0);
        TTimecard colleagues(7, "T"); // entered since the list was read
        colleagues.WeekEnding = QDate::fromString(Sunday(), "M/d/yyyy");
        colleagues.ChooseRecord(list->CellText("Assignment ID", 2));
        colleagues.Lines.Enter({0, TimecardColumn::PayUnits}, 38);
        colleagues.Save();
        for (int i = 0; i < 2; ++i)
            WhenModal([](TForm &) { Keys("40\n*"); });
        WhenModal([this](TForm &) { // without hours there is no timecard
            Answer(mrYes);
            Press(Qt::Key_F9);
        });
        WhenModal([](TForm &) { Press(Qt::Key_Escape); });
        Command(expected, "Select");
        EXPECT_EQ(list->ColumnCheckCount("Entered"), 3);
        EXPECT_TRUE(TakeMessages().contains("Would you like to delete this empty timecard?"));
        expected.Close();
    });
    Command(*batch, "Add Timecards");
    EXPECT_EQ(batch->lvTimecards->RowCount(), 4);
    EXPECT_EQ(TakeMessages(), "");
}

// The wrong one of two people had the timecard, and with it this week's deduction for his boots.
TEST_F(BackofficeScreens, DeductionsGoWithTheirTimecard)
{
    const QString former = Value("SELECT EmployeeKey FROM AIM_Timecard WHERE TimecardKey = 350"),
                  other = People().filter(QRegularExpression("^(?!" + former + ")")).value(0).trimmed();
    db1->ExecuteCommand(Sql("INSERT PR_DEDUCTION_EMPLOYEE_PENDING (PRTaxGroupKey, EmployeeKey, DeductionKey, Origin, "
                            "Frequency, Weekending, Amount) VALUES ('OAK', ?, 'UNIFORM', 'M', 'N', ?, 25)",
                            former, Sunday()));
    const auto batch = ShowBatch();
    With("", [&](TForm &entry) {
        auto *employee = entry.Find<TJexxEdit>("dfEmployeeKey");
        employee->SetFocus();
        Type(employee, other);
        Press(Qt::Key_Return);
        Answer(mrYes);
        Keys("40\n*");
    });
    batch->OpenTimecard("350");
    EXPECT_TRUE(TakeMessages().contains("entered for this week: UNIFORM."));
    EXPECT_EQ(Value("SELECT EmployeeKey + ' ' + PRTaxGroupKey FROM PR_DEDUCTION_EMPLOYEE_PENDING "
                    "WHERE DeductionKey = 'UNIFORM'"),
              other + " LARK")
        << "whose company pays him";
}

// All keys are in the window system's queue before the second timecard is there.
TEST_F(BackofficeScreens, HoursTypedAheadReachTheirTimecards)
{
    db1->ExecuteCommand("DELETE FROM AIM_Timecard WHERE BatchKey = 7");
    const auto batch = ShowBatch();
    With("", [](TForm &group) { Command(group, "Select"); });
    With("", [this](TForm &expected) {
        With("", [](TForm &entry) {
            for (const char key : QByteArray("11\r*12\r*13\r*"))
                for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease})
                    qt_handleKeyEvent(entry.windowHandle(), type, key == '\r' ? int(Qt::Key_Return) : key, {},
                                      QString(QLatin1Char(key)));
        });
        for (int i = 0; i < 2; ++i)
            WhenModal([](TForm &) {});
        With("", [](TForm &) { Press(Qt::Key_Escape); });
        Command(expected, "Select");
        expected.Close();
    });
    Command(*batch, "Add Timecards");
    EXPECT_EQ(db1->GetOneColumn("SELECT PayUnits FROM AIM_TimecardDetail D JOIN AIM_Timecard T "
                                "ON T.TimecardKey = D.TimecardKey WHERE BatchKey = 7 AND PayUnits > 0 ORDER BY 1",
                                1)
                  .join(' '),
              "11.0000 12.0000 13.0000");
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(BackofficeScreens, APlacementIsInvoicedByItsOwnEntry)
{
    db1->ExecuteCommand("UPDATE OrderCareer "
                        "SET Employee_ID = '00000175', StartDate = '12/14/2026', ActualFee = 6500, "
                        "VendorKey = '00000005', VendorFee = 1300, "
                        "InvoiceIsApproved = 1 WHERE Order_ID = '00000091' UPDATE AIM_Batch "
                        "SET BatchType = 'C', PayrollStatus = 'N/A' WHERE BatchKey = 7 DELETE FROM AIM_Timecard "
                        "WHERE BatchKey = 7");
    const auto batch = ShowBatch();
    // The list of placements comes by itself, as soon as the entry is there.
    WhenModal([this](TForm &entry) {
        auto *chosen = new QTimer(&entry);
        QObject::connect(chosen, &QTimer::timeout, &entry, [this, &entry, chosen] {
            if (TextOf(&entry, "dfOrderNumber").isEmpty() || QApplication::activeModalWidget() != &entry)
                return;
            chosen->stop();
            SavePicture(&entry, "BackofficeInvoiceEntry");
            EXPECT_EQ(LayoutFaults(&entry), "");
            Command(entry, "Save");
        });
        chosen->start(20);
    });
    With("CareerOrders", [](TForm &) { Press(Qt::Key_Return); });
    WhenModal([](TForm &next) { Later(&next, [&next] { next.Close(); }); });
    Command(*batch, "Select Career Order for Invoicing");
    EXPECT_EQ(TakeMessages(), "All approved Career Orders have been invoiced");
    EXPECT_EQ(Value("SELECT SUM(BillExtended) FROM AIM_Timecard T "
                    "JOIN AIM_TimecardDetail D ON D.TimecardKey = T.TimecardKey "
                    "WHERE T.BatchKey = 7 AND T.OrderKey = '00000091'"),
              "6500.0000");

    // Whoever leaves before the invoice is written isn't billed.
    const auto proof = [](const char *approved) {
        return Value(QString("UPDATE OrderCareer SET InvoiceIsApproved = %1 WHERE Order_ID = '00000091' "
                             "EXEC JexAIM_BatchProof 7 SELECT BillingStatus FROM AIM_Batch WHERE BatchKey = 7")
                         .arg(approved));
    };
    EXPECT_EQ(proof("0"), "8");
    EXPECT_EQ(proof("1"), "7");
    db1->ExecuteCommand("EXECUTE JexSYS_CompleteCareerAgenda '00000091', '00000175', 'FO', NULL");
    EXPECT_EQ(Value("SELECT BillingStatus FROM AIM_Batch WHERE BatchKey = 7"), "0") << "the proof was before that";
    db1->ExecuteCommand("UPDATE OrderCareer SET Employee_ID = '00000175', ActualFee = 6500, InvoiceIsApproved = 1 "
                        "WHERE Order_ID = '00000091'");

    // An invoice that is voided, as a whole or by its only line, can be written anew.
    db1->ExecuteCommand("UPDATE AIM_Batch SET BillingStatus = '1', ApprovedForBillingSPID = @@SPID WHERE BatchKey = 7 "
                        "EXEC AR_INVOICE_BUILD '1/4/2027', 1");
    EXPECT_EQ(Value("EXEC GRID_vwOrderCareerInvoicing"), "");
    EXPECT_EQ(Value("SELECT SUM(Amount) FROM AP_OWED_TIMECARD WHERE Vendor_ID = '00000005'"), "1300.0000");
    const QString company = "SELECT MAX(PRTaxGroupKey) FROM AP_OWED_TIMECARD WHERE Vendor_ID = '00000005'";
    const QString seller = Value(company);
    EXPECT_EQ(Value("UPDATE CFG_BranchProfile SET PRTaxGroupKey = (SELECT MIN(PRTaxGroupKey) FROM PR_TAX_GROUP "
                    "WHERE PRTaxGroupKey <> '" +
                    seller + "') WHERE PRTaxGroupKey = '" + seller + "' " + company),
              seller)
        << "who has sold them owes them, wherever the branch is now";
    db1->ExecuteCommand("DECLARE @invoice char(15) SELECT @invoice = MAX(DocumentKey) FROM AR_INVOICE_DETAIL "
                        "WHERE OrderKey = '00000091' EXEC AR_INVOICE_VOID_ITEM @invoice, 1");
    EXPECT_NE(Value("EXEC GRID_vwOrderCareerInvoicing"), "");
    EXPECT_EQ(Value("SELECT SUM(Amount) FROM AP_OWED_TIMECARD WHERE Vendor_ID = '00000005'"), "0.0000")
        << "the next invoice brings its vendor the fee again";
    ExpectMoneyHolds(*db1);
}

// The first part is void: that one is invoiced again, not the second. The vendor has one fee, however many parts there
// are.
TEST_F(BackofficeScreens, AFeeInPartsIsBilledOnceWhenOneOfThemIsVoid)
{
    db1->ExecuteCommand("UPDATE OrderCareer SET Employee_ID = '00000175', ActualFee = 10000, VendorKey = '00000005', "
                        "VendorFee = 1300, InvoiceIsApproved = 1 WHERE Order_ID = '00000091'");
    const auto invoice = [&](const char *next) {
        db1->ExecuteCommand(QString("UPDATE OrderCareer SET %1 WHERE Order_ID = '00000091'").arg(next));
        const TNamedRow card = db1->Row("EXECUTE JexAIM_CARD_OC_RESOLVE '00000091'");
        const QString fee = card.Money("RegularBill").ToString(), vendor = card.Money("RegularVendor").ToString();
        db1->ExecuteCommand("INSERT INTO AIM_Batch (BatchType, PayrollStatus, ProfitCenterKey) "
                            "VALUES ('C', 'N/A', 'SPR') DECLARE @batch int = SCOPE_IDENTITY() "
                            "EXEC JexAIM_CARD_WRITE 'CAREER', -1, -1, @batch, NULL, '1/3/2027', '12/28/2026', 0, 0, "
                            "'00000091', 'CAREER', 0, 0, 0, 1, " +
                            fee + ", " + fee + ", '00000005', 1, " + vendor + ", " + vendor +
                            ", 0, NULL, 0, NULL, NULL, 'W', NULL, NULL, NULL "
                            "UPDATE AIM_Batch SET BillingStatus = '1', ApprovedForBillingSPID = @@SPID "
                            "WHERE BatchKey = @batch "
                            "EXEC AR_INVOICE_BUILD '1/4/2027', 1");
        return Value("SELECT MAX(DocumentKey) FROM AR_INVOICE_DETAIL WHERE OrderKey = '00000091'");
    };
    const QString first = invoice("InvoiceAmount = 3000");
    invoice("InvoicePrintDate = NULL, InvoiceAmount = 7000");
    db1->ExecuteCommand("EXEC AR_INVOICE_VOID '" + first + "'");
    invoice("InvoiceIsApproved = 1");
    EXPECT_EQ(Value("SELECT SUM(SLSAmount) FROM AR_INVOICE_DETAIL WHERE OrderKey = '00000091' AND VoidDate IS NULL"),
              "10000.0000");
    EXPECT_EQ(Value("SELECT SUM(Amount) FROM AP_OWED_TIMECARD WHERE Vendor_ID = '00000005'"), "1300.0000");
    ExpectMoneyHolds(*db1);
}

TEST_F(BackofficeScreens, WebTimecardsBecomeBatches)
{
    User.branch_id.clear(); // of all branches
    With("WebTimecards", [this](TForm &web) {
        auto *groups = web.Find<TJexGridSQL>("gridSummary");
        ASSERT_GT(groups->GetRowCount(), 1);
        With("WebTimecardDetails", [](TForm &details) { details.Close(); });
        Command(web, "Details");
        Command(web, "Select All");
        With("WebTimecardStatus", [](TForm &status) { Command(status, "Save"); });
        Command(web, "Import Selected Timecards");
        web.Close();
    });
    OpenScreen(TLoader::LoadWebTimecards);
    EXPECT_EQ(Value("SELECT COUNT(*) FROM WebTimecard WHERE IsImported = 0 AND Status = 'A'"), "0");
    EXPECT_NE(Value("SELECT COUNT(*) FROM AIM_Batch WHERE BatchType = 'W'"), "0");
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(BackofficeScreens, PayslipsBecomeBatches)
{
    User.branch_id.clear();
    const QString hours = Value("SELECT SUM(Units) FROM ZozuDudidPayslip");
    With("Payslips", [this](TForm &payslips) {
        With("PayslipDetails", [](TForm &details) { details.Close(); });
        Command(payslips, "Details");
        Command(payslips, "Import Selected Timecards"); // none is
        EXPECT_EQ(TakeMessages(), "Please select the items you wish to import.");
        Command(payslips, "Select All");
        Command(payslips, "Import Selected Timecards");
        EXPECT_EQ(payslips.Find<TJexGridSQL>("gridSummary")->GetRowCount(), 0);
        payslips.Close();
    });
    OpenScreen(TLoader::LoadZozuDudidPayslips);
    EXPECT_EQ(Value("SELECT COUNT(*) FROM ZozuDudidPayslip WHERE IsImported = 0"), "0");
    EXPECT_EQ(
        Value("SELECT SUM(PayUnits) FROM AIM_TimecardDetail D JOIN AIM_Timecard T ON T.TimecardKey = D.TimecardKey "
              "JOIN AIM_Batch B ON B.BatchKey = T.BatchKey "
              "WHERE B.Comment LIKE 'ZozuDudid%' AND D.PayBillCode = 'HOUR'"),
        hours);
    EXPECT_EQ(TakeMessages(), "");
}

TEST_F(BackofficeScreens, AFileIsMendedAndImported)
{
    const QString file = FFolder.filePath("hours.csv");
    SaveFile(
        file,
        "Assignment Number,Collection Format,Pay Code,Total Hours Worked,Weekending Date,Last 4 Social Security Number,Employee First Name,Employee Last Name,Employee ID,Pay Rate\n"
        "2137,2,HOUR,40,01/03/2027,,,,,\n2138,2,REGULAR,38,01/03/2027,,,,,\n");
    auto *form = MakeForm<TTimecardBatchImportCSVForm>(); // is gone after the import
    form->Show();
    form->ReadFile(file);
    SavePicture(form, "BackofficeImport");
    EXPECT_EQ(LayoutFaults(form), "");
    EXPECT_EQ(form->lblTotal->text(), "1 items will not be imported.");
    EXPECT_EQ(form->lblLine->text(), "Line 2 : The Pay code could not be located.");
    With("ImportLine", [](TForm &editor) {
        editor.Find<TJexCombo>("pdcbPayCode")->SelectCode("HOUR");
        Command(editor, "Save");
    });
    Press(Qt::Key_Return);
    EXPECT_EQ(form->lblTotal->text(), "");
    Answer(mrNo);
    Command(*form, "File Refresh");
    Answer(mrCancel);
    form->Close();
    EXPECT_TRUE(TakeMessages().contains("Changes have not been saved."));
    EXPECT_EQ(form->lblTotal->text(), "") << "what was mended stays";
    With("MappingProfiles", [this](TForm &profiles) {
        With("MappingProfile", [](TForm &profile) {
            Type(&profile, "pdeName", "Vantage");
            Command(profile, "Save");
        });
        Click(&profiles, "btnAddProfile");
        With("Mapping", [](TForm &mapping) {
            Type(&mapping, "pdeTheirs", "regular");
            mapping.Find<TJexCombo>("pdcbOurs")->SelectCode("HOUR");
            Command(mapping, "Save");
        });
        Click(&profiles, "btnAddMapping");
        profiles.Close();
    });
    Command(*form, "Manage Profiles");
    Type(form, "pdeBatchName", "Vantage 53");
    Command(*form, "Import");
    EXPECT_TRUE(Messages().last().contains("Items Imported    \t    2")) << TakeMessages().toStdString();
    EXPECT_EQ(Value("SELECT COUNT(*) FROM AIM_Timecard T JOIN AIM_Batch B ON B.BatchKey = T.BatchKey "
                    "WHERE B.Comment LIKE 'Vantage 53%'"),
              "2");
    ExpectMoneyHolds(*db1);
}

// They are shown with two places, and paid as the file has them.
TEST_F(BackofficeScreens, MendingALineLeavesItsHours)
{
    const QString file = FFolder.filePath("hours.iif");
    SaveFile(file, "!TIMEACT\tEMP\tDATE\tJOB\tITEM\tNOTE\tPROJ\tDURATION\tBILLINGSTATUS\tPITEM\n"
                   "TIMEACT\t\t01/03/2027\tOtto\t\t\t2137\t7.125\t1\tHOUR\n"
                   "TIMEACT\t\t01/03/2027\tWho?\t\t\t0\t8\t1\tHOUR\n");
    db1->ExecuteCommand("UPDATE OrderAssignment SET AssignmentNumber = 0 WHERE AssignmentNumber = 2138");
    auto *form = MakeForm<TTimecardBatchImportForm>();
    form->Show();
    Serve();
    form->ReadFile(file);
    EXPECT_EQ(form->lblLine->text(), "Line 3 : The assignment number in PROJECT could not be located.");
    form->FileView->SetRowCol(2, 0);
    With("ImportItem", [](TForm &editor) {
        Type(&editor, "pdedCustomer", "Otto's");
        Command(editor, "Save");
    });
    Press(Qt::Key_Return);
    EXPECT_EQ(form->FileView->Cell(4, 2) + ' ' + form->FileView->Cell(8, 2), "Otto's 7.125");
    Answer(mrNo);
    form->Close();
    TakeMessages();
}

TEST_F(BackofficeScreens, SideDialogs)
{
    const QString assignment = "00000137", employee = "00000175";
    With("Burden", [](TForm &burden) {
        Type(&burden, "PayUnitEdit", "1.5");
        Type(&burden, "BillPercentEdit", "2.125");
        Command(burden, "Save");
    });
    EXPECT_TRUE(EditAdditionalBurden(assignment));
    EXPECT_EQ(AdditionalBurdenOf(assignment).BillPercent, Decimal::FromText("2.125"));

    With("Deduction", [](TForm &deduction) {
        auto *list = deduction.Find<TJexCombo>("pdcmbDeduction");
        list->SetItemIndex(0);
        list->BoxOnChange ? list->BoxOnChange() : void();
        if (deduction.Find<TJexCombo>("pdcmbPRTaxGroupKey")->GetItemIndex() < 0)
            deduction.Find<TJexCombo>("pdcmbPRTaxGroupKey")->SetItemIndex(0);
        Type(&deduction, "pdnumAmount", "25");
        emit static_cast<QComboBox *>(deduction.Find<TJexCombo>("pdcmbPRTaxGroupKey")->GetEdt())->activated(0); // last
        Command(deduction, "Save");
    });
    EXPECT_TRUE(EditPendingDeduction({"", employee, "SPR", QDate(2027, 1, 3)}));
    EXPECT_EQ(Value("SELECT COUNT(*) FROM PR_DEDUCTION_EMPLOYEE_PENDING "
                    "WHERE EmployeeKey = '00000175' AND Amount = 25 AND Origin = 'M' AND Frequency = 'N'"),
              "1");

    TTimecardLine line;
    line.InvoiceFields[0] = "Warehouse 7, night shift";
    With("LineInfo", [](TForm &info) {
        Type(&info, "pdneDiscountAmount", "5");
        Command(info, "Save"); // a discount has a type
        EXPECT_EQ(info.ModalResult(), mrNone);
        info.Find<TJexCombo>("pdcbDiscountType")->SetItemIndex(0);
        Command(info, "Save");
    });
    EXPECT_TRUE(EditLineInfo(line, TLineInfo::Discount));
    EXPECT_EQ(line.Discount, Currency(5));
    EXPECT_EQ(line.InvoiceFields[0], "Warehouse 7, night shift") << "as it was imported";
    TakeMessages();
}
} // namespace
