// The cash book on the screens: an entry that is split, changed and voided; a deposit; a statement that is compared.
#include "controls/fields/JexButton.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/User.h"
#include "foundation/values/Money.h"
#include "ledger/banks/banks.h"
#include "platform/forms/SmoothMenu.h"
#include "platform/forms/StringGrid.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"
#include "support/Money.h"

#include <QFile>
#include <QLabel>
#include <QListWidget>
#include <QTemporaryDir>
#include <QTimer>

namespace
{
class Checkbook : AtNewYear, public AgencyTest
{
protected:
    static QString Value(const QString &select) { return db1->ExecuteCommand(select).trimmed(); }
    static void ClickMenu(TForm &form, const char *caption)
    {
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption(caption));
    }
    static QString Entry(const char *columns)
    {
        return Value(QString("SELECT %1 FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Landlord'").arg(columns));
    }
};

TEST_F(Checkbook, AnEntryIsSplitChangedAndVoided)
{
    const auto line = [&](TForm &form, int category, const char *amount) {
        form.Find<TJexCombo>("pdcbCategory")->SetItemIndex(category);
        Type(&form, "pdneAmount", amount);
        SavePicture(&form, "SplitLine");
        Press(Qt::Key_F9);
    };
    WhenModal([&](TForm &form) {
        WhenModal([&](TForm &entry) {
            entry.Find<TJexCombo>("pdcbPayee")->SetEditText("Landlord");
            entry.Find<TJexCombo>("pdcbBranch")->SetItemIndex(0);
            Type(&entry, "pdneAmount", "100");
            Type(&entry, "pdeNumber", "123");
            WhenModal([&](TForm &splits) {
                WhenModal([&](TForm &first) { line(first, 0, "60"); });
                WhenModal([&](TForm &second) { line(second, 1, "40"); });
                ClickMenu(splits, "New<br>Split");
                SavePicture(&splits, "Splits");
                ClickMenu(splits, "Save");
            });
            ClickMenu(entry, "Split...");
            SavePicture(&entry, "RegisterEntry");
            ClickMenu(entry, "Save");
        });
        ClickMenu(form, "Add");
        EXPECT_EQ(TakeMessages(), "");
        EXPECT_EQ(Entry("Amount"), "-100.0000");
        ExpectMoneyHolds(*db1);
        SavePicture(&form, "CheckbookRegister");

        WhenModal([&](TForm &entry) {
            entry.Find<TJexCombo>("pdcbMemo")->SetEditText("January");
            EXPECT_NO_THROW(ClickMenu(entry, "Save"));
            EXPECT_EQ(TakeMessages(), "");
        });
        ClickMenu(form, "Edit");
        EXPECT_EQ(Entry("Memo"), "January");
        EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_CHECKBOOK_REGISTER_DETAIL WHERE checkbook_register_id = " +
                        Entry("RegisterKey")),
                  "2");
        WhenModal([&](TForm &) { Press(Qt::Key_F9); });
        ClickMenu(form, "Void");
        EXPECT_EQ(Entry("IsVoid"), "1");
        ExpectMoneyHolds(*db1);
        form.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadCheckbookRegister);
    EXPECT_EQ(TakeMessages(), "");
}

// The customer owes again what the payment had settled, and the ledger knows it from both books.
TEST_F(Checkbook, ADepositThatBouncesIsPostedAsAWhole)
{
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = 'YES' "
                        "WHERE ConfigKey LIKE 'Korvel\\Brevane\\AutoPostGL\\%'");
    const QString payment = "PMT000000000001";
    db1->ExecuteCommand(Sql("UPDATE AR_PAYMENT SET checkout_spid = @@SPID WHERE document_id = ? "
                            "EXECUTE AR_PAYMENT_DEPOSIT '1/1/2027'",
                            payment));
    const QString entry = Stored("SELECT checkbook_register_id FROM AR_PAYMENT WHERE checkbook_register_id > 0");
    WhenModal([&](TForm &form) {
        form.Find<TJexCombo>("pdcbCheckbook")
            ->SelectCode(Value("SELECT CheckbookKey FROM GL_CHECKBOOK_REGISTER WHERE RegisterKey = " + entry));
        Click(form.Find<TJexButton>("btnSearch"));
        ASSERT_TRUE(form.Find<TJexGridSQL>("viewGridSQL")->SelectRow({"RegisterKey"}, {entry}));
        WhenModal([&](TForm &) { Press(Qt::Key_F9); });
        ClickMenu(form, "Void");
        form.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadCheckbookRegister);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_CHECKBOOK_REGISTER WHERE cm_void_journal_pending > 0 AND RegisterKey = " +
                    entry),
              "1");
    EXPECT_EQ(Value("SELECT COUNT(*) - COUNT(journal_pending) FROM GL_SUBLEDGER "
                    "WHERE module = 'AR' AND source_key = '" +
                    payment + "'"),
              "0");
}

// Payments are deposited after the checkbook has got another account for what waits, and so has the posting, by which a
// second payment is in the ledger already.
TEST_F(Checkbook, ADepositLeavesNothingWhereThePaymentWaited)
{
    db1->ExecuteCommand("UPDATE GL_SUBLEDGER SET given_account = NULL, journal_posted = 1 "
                        "WHERE source_key = 'PMT000000000002' "
                        "UPDATE GL_CHECKBOOK SET undeposited_account = 1200 "
                        "UPDATE GL_POSTING_DEFAULT SET Account = 1200 WHERE posting_id = 'AR-UNDEPOSITED' "
                        "UPDATE AR_PAYMENT SET checkout_spid = @@SPID "
                        "WHERE document_id IN ('PMT000000000001', 'PMT000000000002') "
                        "EXECUTE AR_PAYMENT_DEPOSIT '1/1/2027'");
    EXPECT_EQ(db1->GetOneColumn("SELECT A.Account FROM GL_CHECKBOOK_REGISTER R "
                                "JOIN GL_CHECKBOOK_REGISTER_DETAIL X ON X.checkbook_register_id = R.RegisterKey "
                                "JOIN REGISTER_ACCOUNT A ON A.DETAIL_ID = X.DETAIL_ID WHERE R.Type = 'AR'",
                                1)
                  .join(' '),
              "1010 1010");
}

// Somebody has deleted it while the entry was typed.
TEST_F(Checkbook, NothingIsBookedOnABranchThatIsGone)
{
    EXPECT_TRUE(Raises([] {
        db1->ExecuteCommand("SELECT * INTO #register_entry FROM REGISTER_ENTRY "
                            "SELECT * INTO #register_detail FROM REGISTER_DETAIL "
                            "INSERT #register_entry (entry_id, CheckbookKey, Type, checkdate, Amount) "
                            "VALUES (1, 'OPERATING', 'M', '1/6/2027', -5) "
                            "INSERT #register_detail (entry_id, branch_id, Amount) VALUES (1, 'GONE', -5) "
                            "EXEC GL_REGISTER_ADD");
    }));
    EXPECT_TRUE(TakeShown().contains("A branch of this entry no longer exists."));
}

TEST_F(Checkbook, AStatementIsComparedAndFinished)
{
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK_REGISTER SET ReconcileStatus = 'R' WHERE CheckbookKey = 'OPERATING' "
                        "INSERT GL_CHECKBOOK_REGISTER (CheckbookKey, Type, CheckNumber, checkdate, PAYEE, Amount) "
                        "VALUES ('OPERATING', 'M', '1', '1/6/2027', 'Cleared', -70), "
                        "('OPERATING', 'M', '2', '1/6/2027', 'Outstanding', -30), "
                        "('OPERATING', 'M', '3', '1/6/2027', 'Returned later', 500) "
                        "DECLARE @deposit int SET @deposit = SCOPE_IDENTITY() "
                        "EXEC GL_VOID_WRAPPER @deposit, 'V', '1/9/2027'");
    WhenModal([&](TForm &setup) {
        auto *books = setup.Find<QListWidget>("lbxCheckbooks");
        for (int i = 0; i < books->count(); ++i)
            if (books->item(i)->text().startsWith("OPERATING"))
                books->item(i)->setCheckState(Qt::Checked);
        SavePicture(&setup, "ReconcileSetup");
        Press(Qt::Key_F9);
    });
    WhenModal([&](TForm &reconcile) {
        auto *grid = reconcile.Find<TJexGridSQL>("gridEntries");
        ASSERT_TRUE(grid->SelectRow({"Payee/Description"}, {"Cleared"}));
        grid->SetCellText("Select", "1");
        ASSERT_TRUE(grid->SelectRow({"Payee/Description", "ReturnKey"}, {"Returned later", ""}));
        grid->SetCellText("Select", "1");                                         // its return is on the next statement
        grid->Grid().OnHeadingClick(grid->Metrics().IndexByName("Check Amount")); // the ticks outlive another order
        SavePicture(&reconcile, "Reconcile");
        Answer(mrYes); // there is a difference
        ClickMenu(reconcile, "Finalize");
    });
    OpenScreen(TLoader::LoadReconcileCheckbook);
    EXPECT_EQ(Value("SELECT ReconcileStatus FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Cleared'"), "R");
    EXPECT_EQ(Value("SELECT ReconcileStatus FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Outstanding'"), "N");
    EXPECT_EQ(db1->GetArrayString("SELECT ReconcileStatus, VoidReconcileStatus FROM GL_CHECKBOOK_REGISTER "
                                  "WHERE PAYEE = 'Returned later'"),
              (QStringList{"R", "N"}));
    EXPECT_TRUE(TakeMessages().contains("difference of $ 430.00"));

    const auto colleague = Connect();
    const RecordLock lock(*colleague, "GL_CHECKBOOK", "'OPERATING'");
    WhenModal([&](TForm &setup) { // checks nothing off under the colleague's hands
        setup.Find<QListWidget>("lbxCheckbooks")->item(0)->setCheckState(Qt::Checked);
        ClickMenu(setup, "Import<br>Bank File...");
    });
    EXPECT_TRUE(Raises([] { OpenScreen(TLoader::LoadReconcileCheckbook); }));
}

// The bank has paid all wages. One check is void: its money comes back on a later statement.
TEST_F(Checkbook, PayThatWasCashedBeforeItsVoidComesBack)
{
    db1->ExecuteCommand(
        "UPDATE PRHistPaid SET ReconcileStatus = 'R' UPDATE GL_CHECKBOOK_REGISTER "
        "SET ReconcileStatus = 'R' WHERE Type = 'PR' DECLARE @check int SELECT @check = MIN(PRHistoryKey) "
        "FROM PRHist WHERE CheckbookKey = 'PAYROLL' EXEC GL_CHECK_VOID @check, '1/5/2027'");
    LogIn("PAULA"); // the server lets her
    QString beginning;
    const auto choose = [&](TForm &setup) {
        auto *books = setup.Find<QListWidget>("lbxCheckbooks");
        for (int i = 0; i < books->count(); ++i)
            books->item(i)->setCheckState(books->item(i)->text().startsWith("PAYROLL") ? Qt::Checked : Qt::Unchecked);
        beginning = setup.Find<QLabel>("lblBeginningBalance")->text();
    };
    WhenModal([&](TForm &setup) {
        choose(setup);
        Press(Qt::Key_F9);
    });
    WhenModal([&](TForm &reconcile) {
        auto *grid = reconcile.Find<TJexGridSQL>("gridEntries");
        EXPECT_EQ(grid->GetRowCount(), 1);
        EXPECT_GT(grid->CellCurrency("Deposit Amount", 1), Currency());
        grid->SetCellText("Select", "1", 1);
        Answer(mrYes); // there is a difference
        ClickMenu(reconcile, "Finalize");
    });
    OpenScreen(TLoader::LoadReconcileCheckbook);
    TakeMessages();
    WhenModal([&](TForm &setup) {
        choose(setup);
        setup.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadReconcileCheckbook);
    const auto balance = Currency::FromText(Value("SELECT SUM(Amount) FROM GL_CHECKBOOK_REGISTER "
                                                  "WHERE CheckbookKey = 'PAYROLL' AND IsVoid = 0"));
    EXPECT_TRUE(beginning.endsWith("   " + JexFormatCurr(balance.value_or(Currency())))) << beginning.toStdString();
    ExpectMoneyHolds(*db1);
}

TEST_F(Checkbook, PaymentsGoToTheBankTogether)
{
    const QStringList waiting = db1->GetArrayString(
        "SELECT Checkbook, tax_group FROM AR_PAYMENT WHERE checkbook_register_id IS NULL AND Check_Number > ''");
    ASSERT_NE(waiting[0], "");
    db1->ExecuteCommand(Sql("UPDATE GL_CHECKBOOK SET IsVisible = 0 WHERE CheckbookKey = ? " // meanwhile
                            "UPDATE JexSysConfig SET ValueString = 'Yes' WHERE ConfigKey LIKE '%AutoPostGL\\CM'",
                            waiting[0]));
    WhenModal([&](TForm &deposit) {
        Type(&deposit, "pdcbCheckbook", waiting[0]);
        Type(&deposit, "pdcbTaxGroup", waiting[1]);
        auto *grid = deposit.Find<TJexGridSQL>("gridPayments");
        SavePicture(&deposit, "Deposit");
        ASSERT_GT(grid->GetRowCount(), 0);
        grid->SetRow(1);
        ClickMenu(deposit, "Select<br>Current<br>Check");
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadDepositPayments);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_GT(Value("SELECT COUNT(cm_journal_pending) FROM GL_CHECKBOOK_REGISTER "
                    "WHERE Type = 'AR' AND checkdate >= CONVERT(date, GETDATE())")
                  .toInt(),
              0);
    ExpectMoneyHolds(*db1);
}

TEST_F(Checkbook, ASpreadsheetIsChosenBeforeItIsImported)
{
    WhenModal([](TForm &dialog) {
        const auto *menu = dialog.Find<TJexSmoothMenu>("mnuMain");
        ASSERT_NE(menu->SaveMenu(), nullptr);
        EXPECT_FALSE(menu->SaveMenu()->Enabled());
        dialog.SetModalResult(mrCancel);
    });
    ImportRegisterWorkbook();
}

// While somebody else imports, the dialog waits for its turn.
TEST_F(Checkbook, ASpreadsheetBecomesEntries)
{
    const QTemporaryDir folder;
    QFile file(folder.filePath("january.csv"));
    ASSERT_TRUE(file.open(QIODevice::WriteOnly));
    file.write("Date,Chkbook,Branch,Account,Debit,Credit,Description,Amount,Type,Item\n1/4/2027,OPERATING,SPR," +
               Value("SELECT MIN(C.Account) FROM GL_CHECKBOOK_CATEGORY C JOIN GL_ACCOUNT A ON A.Account = C.Account "
                     "WHERE C.Code > 0")
                   .toUtf8() +
               ",12.50,0,Prepared outside,12.50,Check,\n");
    file.close();
    const auto other = Connect();
    other->ExecuteCommand("EXECUTE LOCK_ACQUIRE 'GL_CHECKBOOK_REGISTER_IMPORT_DATA', 'ALL'");
    QString told;
    WhenModal([&](TForm &dialog) {
        Type(&dialog, "pdeFile", file.fileName());
        Press(Qt::Key_Return);
        QTimer colleague;
        colleague.callOnTimeout([&, tries = 0]() mutable {
            told = dialog.Find<QLabel>("lblMessage")->text();
            if (!told.startsWith("Another user") && ++tries < 200)
                return;
            colleague.stop();
            other->ExecuteCommand("EXECUTE LOCK_RELEASE 'GL_CHECKBOOK_REGISTER_IMPORT_DATA', 'ALL'");
        });
        colleague.start(100);
        ClickMenu(dialog, "Import");
        if (dialog.ModalResult() == mrNone)
            dialog.SetModalResult(mrCancel);
    });
    ImportRegisterWorkbook();
    EXPECT_TRUE(told.startsWith("Another user is importing")) << told.toStdString();
    EXPECT_EQ(TakeMessages(), "File was successfully imported into the Checkbook Register.");
    EXPECT_EQ(Value("SELECT ITEM FROM GL_CHECKBOOK_REGISTER_IMPORT_DATA"), "1");
    EXPECT_EQ(Value("SELECT CheckNumber FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Prepared outside'"), "")
        << "the number of a row isn't a check's";
    WhenModal([&](TForm &dialog) { // once more, by mistake
        Type(&dialog, "pdeFile", file.fileName());
        Press(Qt::Key_Return);
        Answer(mrNo);
        ClickMenu(dialog, "Import");
        dialog.SetModalResult(mrCancel);
    });
    ImportRegisterWorkbook();
    EXPECT_TRUE(TakeMessages().startsWith("1 of these entries"));
    const auto count = [] {
        return Value("SELECT COUNT(*) FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Prepared outside'");
    };
    EXPECT_EQ(count(), "1");
    ASSERT_TRUE(file.open(QIODevice::ReadWrite));
    const QByteArray line = file.readAll().split('\n')[1];
    file.write(line + '\n');
    file.close();
    WhenModal([&](TForm &dialog) { // the same once more, but really
        Type(&dialog, "pdeFile", file.fileName());
        Press(Qt::Key_Return);
        Answer(mrNo);
        ClickMenu(dialog, "Import");
    });
    ImportRegisterWorkbook();
    EXPECT_TRUE(TakeMessages().contains("only the other lines"));
    EXPECT_EQ(count(), "2");
}
} // namespace
