// What else happens on a vendor's account, and how bank files come and go on the screens.
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexxEdit.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Dates.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/dialogs/AskFile.h"
#include "screens/register/ScreenRegister.h"
#include "screens/shared/UnappliedSearch.h"
#include "support/AgencyTest.h"
#include "support/Money.h"

#include <QDir>
#include <QFile>
#include <QTemporaryDir>

namespace
{
// Takes vendor payments, invoices and bank files through their screens and checks the balances and
// the files that come out. Batches are made by a stored procedure, filled on a screen or by SQL,
// and approved on another screen. For files, ExportFileHook decides where each one is written, so
// a test can read it from a temporary folder. Between two runs of a screen the tables are changed
// by SQL, to stand for what the bank, a colleague or a void has done meanwhile. Handlers, answers
// and hooks must be in place before the screen is opened.
class VendorAccount : public AgencyTest
{
protected:
    VendorAccount() { User.IsBillingEdit = true; }
    // The hooks refer to folders that are local to a test body. One left in place would point to
    // objects that are gone.
    ~VendorAccount() override { ExportFileHook = {}; }
    // Trimmed, so that the padding of fixed-width columns doesn't upset a comparison or get into
    // the next statement.
    static QString Value(const QString &select) { return db1->ExecuteCommand(select).trimmed(); }
    static void ClickMenu(TForm &form, const char *caption)
    {
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption(caption));
    }
    // Gives the new batch's key as text, ready to be put into further SQL or passed as the Key of
    // a screen.
    static QString Batch(const char *type) { return Value(Sql("EXEC BATCH_ADD ?, 'Test'", type)); }
    // The caller registers the handler that fills the form first, as opening the batch for editing
    // is what shows it. The batch is approved only after that screen has closed, and the books are
    // checked last.
    void EditAndApprove(const QString &batch, const char *type)
    {
        OpenScreen(TLoader::EditAccountingBatch, {.Key = batch, .Context = "AP", .More = {type, "O"}});
        EXPECT_EQ(TakeMessages(), "");
        OpenScreen(TLoader::ApproveAccountingBatch, {.Key = batch, .Context = "AP"});
        ExpectMoneyHolds(*db1);
    }
};

// A check was written by hand before the bill came: later it pays the bill.
TEST_F(VendorAccount, WhatWasPaidByHandPaysALaterInvoice)
{
    // A vendor that isn't paid by ACH, so that the payment is a check.
    const QString vendor = Value("SELECT MIN(Vendor_ID) FROM VendorAffiliated WHERE ACH_Activated = 0");
    const QString payment = Batch("AP-PAY-MANUAL");
    WhenModal([&](TForm &form) {
        Type(&form, "pdeVendorID", vendor);
        Type(&form, "pdeDescription", "Deposit");
        Type(&form, "pdneAmount", "100");
        Type(&form, "pdeDocumentNumber", "000777");
        form.Find<TJexCombo>("pdcbTaxGroup")->SelectCode("LARK");
        form.Find<TJexCombo>("pdcbBranch")->SelectCode("PEO");
        form.Find<TJexCombo>("pdcbCheckbook")->SelectCode("PAYROLL");
        SavePicture(&form, "ManualPayment");
        ClickMenu(form, "Save");
    });
    EditAndApprove(payment, "AP-PAY-MANUAL");
    // The number typed as 000777 is stored padded with zeros to 15 digits.
    EXPECT_EQ(Value("SELECT CheckNumber FROM GL_CHECKBOOK_REGISTER WHERE BatchKey = " + payment), "000000000000777");

    const QString bill = Batch("AP-INVOICE");
    // Two invoices of 130 and 20, each with one detail of the same amount, are inserted and
    // approved in one command. Only the payment and its application go through the screens.
    db1->ExecuteCommand(
        Sql("INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, due_date, Amount, "
            "TAX_GROUP, branch_id) SELECT ?, ?, 'INV', '1/4/2027', '1/4/2027', Amount, 'LARK', 'PEO' "
            "FROM (VALUES (130), (20)) A (Amount) "
            "INSERT INTO AP_PENDING_DOCUMENT_DETAIL (document_id, branch_id, Amount) "
            "SELECT document_id, 'PEO', Amount FROM AP_PENDING_DOCUMENT WHERE batch_id = ? EXEC AP_BATCH_APPROVE ?",
            bill, vendor, bill, bill));
    const QString apply = Batch("AP-APPLY");
    WhenModal([&](TForm &form) {
        // F2 searches for the field that has the focus, so the focus has to be set first.
        form.Find<TJexxEdit>("pdeDocument")->SetFocus();
        Press(Qt::Key_F2);
        auto *search = Opened<TUnappliedSearch>();
        ASSERT_TRUE(search);
        SavePicture(search, "UnappliedSearch");
        search->mnuSelectClick(); // the window stays for the next one
        EXPECT_TRUE(search->Showing());
        EXPECT_EQ(TextOf(&form, "pdeDocument"),
                  Value("SELECT document_id FROM AP_DOCUMENT WHERE BATCH_ID = " + payment));
        auto *documents = form.Find<TJexGridSQL>("gridDocuments");
        ASSERT_TRUE(documents->SelectRow({"OriginalBalance"}, {"$20.00"}));
        // The tick goes to the invoice of 20 while the current row then moves to the one of 130.
        // That tells apart which of the two the balance button takes.
        documents->SetCellText("Select", "1");
        ASSERT_TRUE(documents->SelectRow({"OriginalBalance"}, {"$130.00"}));
        Click(&form, "btnBalance"); // of the current one, as a single tick is no selection
        // The invoice of 130 is more than the check can cover, and the message names the 100 that
        // are there.
        EXPECT_TRUE(TakeMessages().contains("$100.00 is available"));
        Click(&form, "btnApply"); // the field holds what is there
        SavePicture(&form, "ApplyUnapplied");
        ClickMenu(form, "Save");
    });
    EditAndApprove(apply, "AP-APPLY");
    // Of 130 the check pays its whole 100: the invoice keeps 30, and the payment below is used up.
    EXPECT_EQ(Value("SELECT Balance FROM AP_DOCUMENT WHERE Amount = 130 AND BATCH_ID = " + bill), "30.0000");
    EXPECT_EQ(Value("SELECT Balance FROM AP_DOCUMENT WHERE BATCH_ID = " + payment), "0.0000");
}

TEST_F(VendorAccount, ABankFileIsMadeOnceAndCanBeBuiltAgain)
{
    const QTemporaryDir folder;
    // Only the name after the last slash is kept, so the file lands in the temporary folder
    // whatever path the screen proposes.
    ExportFileHook = [&](const QString &, const QString &name) { return folder.filePath(name.section('/', -1)); };
    // SCOPE_IDENTITY ties each payment to the history row inserted just before it, so the order of
    // the statements matters. Batch 9001 pays 10 to Ann Lee, batch 9000 pays 7 to Bea Fox.
    db1->ExecuteCommand("INSERT INTO PRHist (BatchKey, EmployeeKey, EMNAMEFIRSTLAST, CheckbookKey, CheckDate) "
                        "VALUES (9001, '00000001', 'Ann Lee', 'PAYROLL', '1/6/2027') "
                        "INSERT INTO PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount, AccountNumber, BankRTN) "
                        "VALUES (SCOPE_IDENTITY(), 'D', 10, '1', '123456780') "
                        "INSERT INTO PRHist (BatchKey, EmployeeKey, EMNAMEFIRSTLAST, CheckbookKey, CheckDate) "
                        "VALUES (9000, '00000002', 'Bea Fox', 'PAYROLL', '1/6/2027') "
                        "INSERT INTO PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount, AccountNumber, BankRTN) "
                        "VALUES (SCOPE_IDENTITY(), 'D', 7, '2', '123456780')");
    // Builds one file and returns its bytes. An empty key takes the grid's current row and only
    // requires that there is one; an answer of 0 means that none is queued.
    const auto make = [&](const char *column, const char *key, int answer = 0) {
        if (answer)
            Answer(answer);
        WhenModal([&, column, key](TForm &form) {
            // Files that were made before are listed only with this box ticked, so it is ticked
            // before the row is looked for.
            if (QByteArray(column) == "File Number")
                form.Find<TJexCheckbox>("pdckShowExisting")->SetChecked(true);
            auto *grid = form.Find<TJexGridSQL>("viewGridSQLACHFile");
            ASSERT_TRUE(*key ? grid->SelectRow({column}, {key}) : grid->GetRowCount() > 0);
            grid->SetCellText("Select", "1");
            SavePicture(&form, "ACHFile");
            ClickMenu(form, "Save");
            form.SetModalResult(mrCancel);
        });
        OpenScreen(TLoader::LoadGenerateACHFile, {.Context = "2", .Modal = true});
        const QString told = TakeMessages();
        // The folder holds one file at a time, as each call removes its own. If none was written
        // the name is empty, opening fails, and the messages of the screen are printed.
        QFile file(folder.filePath(QDir(folder.path()).entryList(QDir::Files).value(0)));
        EXPECT_TRUE(file.open(QIODevice::ReadOnly)) << told.toStdString();
        const QByteArray lines = file.readAll();
        file.remove();
        return lines;
    };
    make("Batch ID", "9000"); // the bank takes this one
    const QByteArray first = make("Batch ID", "9001");
    EXPECT_EQ(first.size() % 96, 0) << "94 characters and the end of the line";
    // Rebuilding the file gives the same bytes as the first time.
    EXPECT_EQ(make("File Number", ""), first);

    // Before the upload somebody sees that it is wrong. Nobody is asked for money that he never got, and it isn't sent.
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET IncludeVoids = 1 WHERE CheckbookKey = 'PAYROLL' "
                        "UPDATE PRHist SET VOIDDATETIME = GETDATE() WHERE BatchKey IN (9000, 9001) "
                        "INSERT INTO PRHist (BatchKey, EmployeeKey, EMNAMEFIRSTLAST, CheckbookKey, CheckDate) "
                        "VALUES (9003, '00000001', 'Ann Lee', 'PAYROLL', '1/6/2027') "
                        "INSERT INTO PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount, AccountNumber, BankRTN) "
                        "VALUES (SCOPE_IDENTITY(), 'D', 12, '1', '123456780')");
    Answer(mrYes);
    // The mrYes queued above is used before this mrNo, so the order of the two matters.
    const QByteArray next = make("Batch ID", "9003", mrNo);
    // The line end in front ties the digits to the start of a record. Two payments are void but
    // only one such record is expected, with Bea Fox's name: her file was taken by the bank, that
    // of 9001 never was.
    EXPECT_EQ(next.count("\r\n627"), 1);
    EXPECT_TRUE(next.contains("BEA FOX"));
    const QByteArray old = Value("SELECT MIN(DDTRANBATCHKEY) FROM PRHistPaid P JOIN PRHist H "
                                 "ON H.PRHistoryKey = P.PRHistoryKey WHERE BatchKey = 9001")
                               .toLatin1();
    // The payment of 9001 is void, so one of 5 is added under the same file number to give the
    // rebuilt file something to send. The funds date is moved two days back, so the old date can't
    // be used again.
    db1->ExecuteCommand("INSERT INTO PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount, AccountNumber, BankRTN, "
                        "DDTRANBATCHKEY) SELECT PRHistoryKey, 'D', 5, '3', '123456780', " +
                        old + " FROM PRHist WHERE BatchKey = 9003 UPDATE ACH_FILE SET FundsDate = GETDATE() - 2");
    const QByteArray rebuilt = make("File Number", old, mrYes); // the bank had refused it
    // One record only: the added payment is in the file and the void one is left out.
    EXPECT_EQ(rebuilt.count("\r\n622"), 1);
    // The new date stands twice in a row in the file, as 260105260105 would for 5 January 2026. It
    // is worked out from tomorrow, not from the date stored before.
    EXPECT_TRUE(rebuilt.contains(Bankday(QDate::currentDate().addDays(1)).toString("yyMMdd").repeated(2).toLatin1()));
    // Only a void waits, and nobody has its money: that needs no file.
    db1->ExecuteCommand("DELETE PRHistPaid WHERE AccountNumber = '3' "
                        "UPDATE PRHistPaid SET DDTRANBATCHKEY = 99 WHERE DDTRANBATCHKEY IS NULL AND CHECKMETHOD = 'D' "
                        "UPDATE PRHist SET VOIDDATETIME = GETDATE() WHERE BatchKey = 9003");
    Answer(mrNo);
    WhenModal([](TForm &form) {
        // No row is looked for here, as the void is all that is listed; after saving the grid must
        // be empty.
        auto *grid = form.Find<TJexGridSQL>("viewGridSQLACHFile");
        grid->SetCellText("Select", "1");
        ClickMenu(form, "Save");
        EXPECT_EQ(grid->GetRowCount(), 0);
        form.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadGenerateACHFile, {.Context = "2", .Modal = true});
    EXPECT_TRUE(TakeMessages().endsWith("No file was created."));
    db1->ExecuteCommand("UPDATE PRHist SET VOIDDATETIME = NULL WHERE BatchKey = 9001");

    // All in one step, and the checkbook was hidden before its last file.
    Configure("Korvel\\Brevane\\ACH\\NewACHLogicConfig", "No");
    // Without its file number the payment of 9001 waits for a file again, now on a checkbook that
    // is no longer visible.
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET IsVisible = 0 WHERE CheckbookKey = 'PAYROLL' "
                        "UPDATE PRHistPaid SET DDTRANBATCHKEY = NULL FROM PRHist H "
                        "WHERE H.PRHistoryKey = PRHistPaid.PRHistoryKey AND H.BatchKey = 9001");
    // Only the length is compared here, not the bytes as in the rebuild above: the same single
    // payment must give as many records.
    EXPECT_EQ(make("Batch ID", "9001").size(), first.size());
}

// The printer jammed. The other company has a checkbook of its own, and prints later.
TEST_F(VendorAccount, WhoHasNoSlipYetIsNamedBeforeTheBankFile)
{
    // The key is converted to int because SCOPE_IDENTITY returns a decimal type.
    const QString batch = Value("INSERT INTO Batch (Type, Status, Comment) VALUES ('PAYROLL', 'O', 'Jam') "
                                "SELECT CONVERT(int, SCOPE_IDENTITY())");
    // The checkbook is put in as SQL text with its own quotes, so that NULL stays a real NULL and
    // doesn't become a name.
    for (const auto &[company, checkbook, amount] :
         {std::tuple("LARK", "'PAYROLL'", 10), std::tuple("LARK", "NULL", 20), std::tuple("OAK", "NULL", 40)})
        db1->ExecuteCommand(
            QString("INSERT INTO PRHist (BatchKey, PRTaxGroupKey, EmployeeKey, CheckbookKey, CheckDate) "
                    "VALUES (%1, '%2', '00000001', %3, '1/6/2027') "
                    "INSERT INTO PRHistPaid (PRHistoryKey, CHECKMETHOD, PayAmount, AccountNumber, "
                    "BankRTN) VALUES (SCOPE_IDENTITY(), 'D', %4, '1', '123456780')")
                .arg(batch, company, checkbook)
                .arg(amount));
    WhenModal([&](TForm &form) {
        auto *grid = form.Find<TJexGridSQL>("viewGridSQLACHFile");
        ASSERT_TRUE(grid->SelectRow({"Batch ID"}, {batch}));
        grid->SetCellText("Select", "1");
        Answer(mrNo);
        ClickMenu(form, "Save");
        form.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadGenerateACHFile, {.Context = "2", .Modal = true});
    // Only the 20 is named. The 10 has its checkbook, and the 40 belongs to OAK, where no payment
    // of this batch has one yet.
    EXPECT_TRUE(TakeMessages().contains(": 1 of batch " + batch + " ($20.00)."));
}

TEST_F(VendorAccount, ABankFileForVendorsIsBuiltAnew)
{
    const QTemporaryDir folder;
    const QDir bank(folder.filePath("bank")); // isn't there yet
    ExportFileHook = [&](const QString &, const QString &name) { return bank.filePath(name.section('/', -1)); };
    // The query is kept as text and run again after each build, to see which file the batch
    // belongs to by then.
    const QString file = "SELECT ACHTRANBATCHKEY FROM VENDORACH WHERE Batch_id = 9002";
    // The document and its ACH row share the key 9002. The vendors are marked for child support
    // without a case number being given, which is what the message below counts.
    db1->ExecuteCommand("INSERT AP_DOCUMENT (document_id, Vendor_ID, document_date, Amount, pay_checkbook) "
                        "SELECT 9002, MIN(Vendor_ID), '1/6/2027', -10, 'PAYROLL' FROM VendorAffiliated "
                        "INSERT VENDORACH (DOCUMENT_ID, Batch_id) VALUES (9002, 9002) "
                        "UPDATE VendorAffiliated SET ACH_ChildSupportOnly = 1, ACH_ChildSupportOnly_Code = '17000'");
    // With "again" the batch is already in a file and is listed only once the existing ones are
    // shown.
    const auto build = [&](bool again) {
        WhenModal([=, this](TForm &form) {
            if (again)
                form.Find<TJexCheckbox>("pdckShowExisting")->SetChecked(true);
            auto *grid = form.Find<TJexGridSQL>("viewGridSQLACHFile");
            ASSERT_TRUE(grid->SelectRow({"Batch ID"}, {"9002"}));
            grid->SetCellText("Select", "1");
            SavePicture(&form, "ACHFileForVendors");
            ClickMenu(form, "Save");
            form.SetModalResult(mrCancel);
        });
        OpenScreen(TLoader::LoadGenerateVendorACHFile, {.Modal = true});
    };
    for (const bool again : {false, true}) {
        // Before the first build there is no file number and toInt gives 0. Each build must then
        // leave a higher number than the one before.
        const int before = Value(file).toInt();
        build(again);
        EXPECT_GT(Value(file).toInt(), before);
        EXPECT_TRUE(TakeMessages().contains("Child support without a case number: 1 "));
    }
    // Two builds leave two files, so the second didn't overwrite the first, and the folder was
    // created on the way.
    EXPECT_EQ(bank.entryList(QDir::Files).size(), 2);

    // The hook is called while the file is being built, which makes it the place to let the
    // colleague's number get into the table in between.
    ExportFileHook = [&](const QString &, const QString &name) { // a colleague builds it anew, too
        db1->ExecuteCommand("UPDATE VENDORACH SET ACHTRANBATCHKEY = 99999 WHERE Batch_id = 9002");
        return bank.filePath(name.section('/', -1));
    };
    build(true);
    EXPECT_TRUE(TakeMessages().contains("already in another file"));
    // The colleague's number stays: the build that came too late must not take the batch over.
    EXPECT_EQ(Value(file), "99999");
}

// The provider of the paycards hears of a change once, unless the file was lost.
TEST_F(VendorAccount, ChangedCardholdersAreExported)
{
    const QTemporaryDir folder;
    ExportFileHook = [&](const QString &, const QString &name) { return folder.filePath(name); };
    Configure("Korvel\\Brevane\\ShowGCCCardholderExport", "Yes");
    // The first update clears all card numbers, so that exactly one employee has a card and the
    // file can have only one row.
    db1->ExecuteCommand("UPDATE EmployeePRMaster SET PayCard_AccountNumber = NULL UPDATE EmployeePRMaster "
                        "SET PayCard_AccountNumber = '4711', PayCard_Activated = 1 WHERE Employee_ID = '00000001'");
    // Runs the export once and returns its messages. The same loader as for payroll files is
    // opened, with "3" as its context instead of "2".
    const auto exported = [&] {
        WhenModal([&](TForm &form) {
            SavePicture(&form, "PaycardFile");
            Click(&form, "btnGCCExport");
            form.SetModalResult(mrCancel);
        });
        OpenScreen(TLoader::LoadGenerateACHFile, {.Context = "3", .Modal = true});
        return TakeMessages();
    };
    EXPECT_TRUE(exported().contains("GCC export completed."));
    QFile file(folder.filePath(QDir(folder.path()).entryList(QDir::Files).value(0)));
    ASSERT_TRUE(file.open(QIODevice::ReadOnly));
    const QByteArray rows = file.readAll();
    // One line end and the card number at the very start: a single row with no heading above it.
    EXPECT_TRUE(rows.startsWith("4711,") && rows.count('\n') == 1) << rows.toStdString();
    // Moves the stored time a minute ahead, so that the employee's change is surely older and the
    // second run finds nothing new.
    db1->ExecuteCommand("UPDATE PR_EXPORT_HIGHWATER SET LastDateTime = DATEADD(minute, 1, LastDateTime)");
    // Agrees to export although nothing has changed, so both messages must come in the same run.
    Answer(mrYes);
    const QString again = exported();
    EXPECT_TRUE(again.contains("No cardholder data changes detected") && again.contains("GCC export completed."));
}
} // namespace
