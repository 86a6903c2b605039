// A bank's statement becomes entries of the checkbook, and can be taken back.
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "controls/layout/JexPopupMenu.h"
#include "foundation/database/SqlText.h"
#include "ledger/banks/banks.h"
#include "ledger/ledger.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"
#include "support/Money.h"

#include <QComboBox>
#include <QFile>
#include <QTemporaryDir>

namespace
{
class Statement : public AgencyTest
{
protected:
    static void ClickMenu(TForm &form, const char *caption)
    {
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption(caption));
    }
    QString Write(const char *name, const QByteArray &text) const
    {
        QFile file(FFolder.filePath(name));
        EXPECT_TRUE(file.open(QIODevice::WriteOnly) && file.write(text) == text.size());
        return file.fileName();
    }
    const QTemporaryDir FFolder;
};

TEST_F(Statement, AnAccountIsKnownHoweverItsNumberIsWritten)
{
    const struct {
        const char *Ours, *Banks;
        int Digits;
    } cases[] = {{"0333444", "0000333444", 17},
                 {"0333444", "333444", 17},
                 {"33-3444", "0333444", 7},
                 {"123456789012", "3456789012", 10}};
    for (const auto &[ours, banks, digits] : cases) {
        db1->ExecuteCommand(Sql("UPDATE GL_CHECKBOOK SET DD_AccountNumber = ? WHERE CheckbookKey = 'OPERATING'", ours));
        EXPECT_EQ(CheckbooksOfAccount(banks, digits), QStringList("OPERATING")) << ours;
    }
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET DD_AccountNumber = NULL");
    EXPECT_EQ(CheckbooksOfAccount("0000000"), QStringList());
}

TEST_F(Statement, BecomesEntriesAndCanBeTakenBack)
{
    const QByteArray text = "01,1,2,270105,0200,1,,,2/\n02,3,1,1,270105,,,2/\n03,0000333444,,,,/\n"
                            "16,481,10000,Z,B1,C1/\n88,LOAN PAYMENT/\n49,0,2/\n98,0,1,4/\n99,0,1,6/\n";
    const QString other = Write("other.bai", QByteArray(text).replace("10000", "999")),
                  file = Write("statement.bai", text);
    WhenModal([&](TForm &form) {
        Type(&form, "pdeFile", other);
        Press(Qt::Key_Return);
        Type(&form, "pdeFile", file); // over it: what is saved is the file that is named
        SavePicture(&form, "BankStatement");
        Answer(mrYes);
        ClickMenu(form, "Save");
        form.SetModalResult(mrCancel);
    });
    ImportBankStatement();
    EXPECT_TRUE(TakeMessages().contains("totaling $100.00"));
    ExpectMoneyHolds(*db1);
    const QString entry = "SELECT Amount FROM GL_CHECKBOOK_REGISTER "
                          "WHERE CheckbookKey = 'OPERATING' AND PAYEE = 'BAI Transaction 481 - LOAN PAYMENT'";
    EXPECT_EQ(db1->ExecuteCommand(entry), "-100.0000");
    db1->ExecuteCommand(
        "DECLARE @file int SELECT @file = MAX(file_id) FROM BAI_IMPORT_FILE EXEC BAI_FILE_DELETE @file");
    EXPECT_EQ(db1->ExecuteCommand(entry), "");
}

// Downloaded an hour later it may have more; that of another day may have the same sums.
TEST_F(Statement, BringsWhatIsNewWhenItComesAgain)
{
    const QByteArray fee = "16,481,1500,Z,B1,C1/\n", again = "already been imported",
                     first = "01,1,2,270105,0200,1,,,2/\n02,3,1,1,270105,,,2/\n03,0333444,,,,/\n" + fee +
                             "49,0,2/\n98,0,1,4/\n99,0,1,6/\n",
                     later = QByteArray(first).replace("0200", "0300");
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET DD_AccountNumber = '0555666' WHERE CheckbookKey = 'PAYROLL'");
    const auto entries = [] {
        return db1->ExecuteCommand("SELECT COUNT(*) FROM GL_CHECKBOOK_REGISTER WHERE Amount = -15 AND IsVoid = 0");
    };
    const struct {
        QByteArray Text, Told;
        std::vector<int> Answers;
        const char *Entries;
    } imports[] = {{first, "number", {mrYes}, "1"},
                   {later, again, {}, "1"}, // there is nothing else
                   {QByteArray(later).replace(fee, fee + fee), again, {mrYes}, "2"},
                   {QByteArray(first).replace("270105", "270106"), "number", {mrYes}, "3"},
                   {QByteArray(first).replace("0333444", "0555666"), "number", {mrYes}, "4"}}; // each account costs it
    for (const auto &[text, told, answers, count] : imports) {
        WhenModal([&](TForm &form) {
            Type(&form, "pdeFile", Write("statement.bai", text));
            Press(Qt::Key_Return);
            for (const int answer : answers)
                Answer(answer);
            ClickMenu(form, "Save");
            form.SetModalResult(mrCancel);
        });
        ImportBankStatement();
        EXPECT_TRUE(TakeMessages().contains(told)) << told.toStdString();
        EXPECT_EQ(entries(), count) << text.toStdString();
        if (told == again) // then somebody tells whom it went to
            db1->ExecuteCommand("UPDATE GL_CHECKBOOK_REGISTER SET PAYEE = 'First Bank' WHERE Amount = -15");
    }
}

// Two checkbooks share a bank account, so somebody sorts the entries.
TEST_F(Statement, KnowsWhatWasMovedToItsCheckbook)
{
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET DD_AccountNumber = '0333444'");
    const auto told = [this] {
        WhenModal([this](TForm &form) {
            Type(&form, "pdeFile",
                 Write("statement.bai", "01,1,2,270105,0200,1,,,2/\n02,3,1,1,270105,,,2/\n03,0333444,,,,/\n"
                                        "16,481,1500,Z,B1,C1/\n49,0,2/\n98,0,1,4/\n99,0,1,6/\n"));
            Press(Qt::Key_Return);
            form.Find<TJexCombo>("pdcbDefaultCheckbook")->SelectCode("OPERATING");
            Answer(mrYes);
            ClickMenu(form, "Save");
            form.SetModalResult(mrCancel);
        });
        ImportBankStatement();
        return TakeMessages();
    };
    EXPECT_TRUE(told().contains("import number"));
    db1->ExecuteCommand("DECLARE @entry int SELECT @entry = MAX(RegisterKey) FROM GL_CHECKBOOK_REGISTER "
                        "WHERE Amount = -15 EXECUTE GL_REGISTER_MOVE @entry, 'PAYROLL'");
    EXPECT_TRUE(told().contains("already been imported"));
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET DD_AccountNumber = '0555666'"); // another bank with the same fee
    EXPECT_TRUE(told().contains("import number"));
}

// An account that nobody had entered went to the default checkbook. It is another company's.
TEST_F(Statement, AnEntryBelongsToTheCheckbookThatItIsMovedTo)
{
    db1->ExecuteCommand(
        "INSERT INTO GL_CORPORATION (Corporation, Description) VALUES (2, 'Oak') "
        "INSERT INTO PR_TAX_GROUP (PRTaxGroupKey, CompanyName1, corporation) VALUES ('OAK', 'Oak', 2) "
        "INSERT INTO CFG_BranchProfile (Branch_ID, Branch_Name, PRTaxGroupKey, department) "
        "SELECT 'OAK', 'Oak', 'OAK', MIN(Department) FROM GL_DEPARTMENT "
        "INSERT INTO GL_CHECKBOOK (CheckbookKey, Description50, BranchKey, IsVisible, account) "
        "SELECT 'OAKBANK', 'Oak bank', 'OAK', 1, account FROM GL_CHECKBOOK WHERE CheckbookKey = 'OPERATING' "
        "UPDATE JexSysConfig SET ValueString = 'YES' WHERE ConfigKey LIKE '%BAIFileImportActive'");
    WhenModal([&](TForm &form) {
        Type(&form, "pdeFile",
             Write("statement.bai", "01,1,2,270105,0200,1,,,2/\n02,3,1,1,270105,,,2/\n03,0333444,,,,/\n"
                                    "16,699,1500,Z,B1,C1/\n49,0,2/\n98,0,1,4/\n99,0,1,6/\n"));
        Press(Qt::Key_Return);
        Answer(mrYes);
        ClickMenu(form, "Save");
    });
    ImportBankStatement();
    WhenModal([&](TForm &form) {
        auto *mode = form.Find<TJexCombo>("pdcbBAIProcessing");
        mode->SetItemIndex(2);
        emit static_cast<QComboBox *>(mode->GetEdt())->activated(2);
        WhenModal([&](TForm &entry) {
            entry.Find<TJexCombo>("pdcbMemo")->SetEditText("January");
            ClickMenu(entry, "Save");
        });
        ClickMenu(form, "Edit"); // the first checkbook is chosen, but this entry is another one's
        EXPECT_EQ(db1->ExecuteCommand("SELECT cm_corporation FROM GL_CHECKBOOK_REGISTER WHERE Memo = 'January'"), "1");
        auto *grid = form.Find<TJexGridSQL>("viewGridSQL");
        grid->SetCellText("Select", "1", 1);
        WhenModal([&](TForm &move) {
            move.Find<TJexCombo>("pdcbCheckbook")->SelectCode("OAKBANK");
            ClickMenu(move, "Save");
        });
        Answer(mrYes);
        form.Find<TJexPopupMenu>("popOptions")->ItemByCaption("Move")->trigger();
        form.SetModalResult(mrCancel);
    });
    TakeMessages();
    OpenScreen(TLoader::LoadCheckbookRegister);
    EXPECT_EQ(TakeMessages(), "Move the 1 selected entries to checkbook OAKBANK ?");
    ExpectMoneyHolds(*db1);
    const QString batch = db1->ExecuteCommand("GL_BATCH_PREPARE_CM 'OAK', '1/5/2027', '1/5/2027', 'Oak'");
    EXPECT_EQ(db1->ExecuteCommand(
                  Sql("SELECT COUNT(*) + 10 * MIN(ISNULL(T.Corporation, B.Corporation)) FROM GL_PENDING_JOURNAL J "
                      "JOIN GL_PENDING_BATCH B ON B.batch_id = J.batch_id "
                      "JOIN GL_PENDING_TRANSACTION T ON T.journal_id = J.journal_id WHERE J.batch_id = ?",
                      batch.toInt())),
              "22"); // both lines are Oak's
    ExpectMoneyHolds(*db1);

    // A paycheck from the wrong checkbook is still that of the employee's branch, whoever's money it was.
    const int check =
        db1->ExecuteCommand(
               "SELECT MAX(RegisterKey) FROM GL_CHECKBOOK_REGISTER WHERE Type = 'PR' AND branch_id = 'PEO'")
            .toInt();
    QStringList moved;
    for (const char *checkbook : {"OPERATING", "OAKBANK", "PAYROLL"}) {
        db1->ExecuteCommand(Sql("EXECUTE GL_REGISTER_MOVE ?, ?", check, checkbook));
        moved << db1->ExecuteCommand(
            Sql("SELECT CONCAT(R.TAX_GROUP, ' ', R.branch_id, ' ', R.cm_corporation, ' ', R.cm_department, ', ', "
                "D.branch_id, ' ', D.cm_corporation, ' ', D.cm_department) FROM GL_CHECKBOOK_REGISTER R "
                "JOIN GL_CHECKBOOK_REGISTER_DETAIL D ON D.checkbook_register_id = R.RegisterKey WHERE RegisterKey = ?",
                check));
    }
    EXPECT_EQ(moved, QStringList({"LARK PEO 1 20, PEO 1 20", "LARK PEO 2 10, PEO 1 20", "LARK PEO 1 20, PEO 1 20"}));
    ExpectMoneyHolds(*db1);
}

TEST_F(Statement, RowsOfASpreadsheetBecomeEntries)
{
    db1->ExecuteCommand("INSERT GL_CHECKBOOK_REGISTER_IMPORT_DATA "
                        "VALUES ('1/6/2027', 'OPERATING', 'PEO', (SELECT MAX(Account) FROM GL_CHECKBOOK_CATEGORY), "
                        "12.5, 0, 'Stamps', 12.5, 'Office', '1', 0) "
                        "EXEC JexEXP_CHECKBOOK_REGISTER_IMPORT_FILE 'january.xlsx'");
    ExpectMoneyHolds(*db1);
    EXPECT_EQ(db1->ExecuteCommand("SELECT D.Amount FROM GL_CHECKBOOK_REGISTER R "
                                  "JOIN GL_CHECKBOOK_REGISTER_DETAIL D ON D.checkbook_register_id = R.RegisterKey "
                                  "WHERE R.PAYEE = 'Stamps' AND D.Category > 0"),
              "-12.5000");
    const auto all = [] {
        return db1->GetRows("SELECT R.*, D.branch_id, D.Category, D.Amount, D.cm_corporation, D.cm_department "
                            "FROM GL_CHECKBOOK_REGISTER R JOIN GL_CHECKBOOK_REGISTER_DETAIL D "
                            "ON D.checkbook_register_id = R.RegisterKey WHERE R.PAYEE = 'Stamps'");
    };
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK_REGISTER SET CheckNumber = NULL WHERE PAYEE = 'Stamps' "
                        "UPDATE PR_TAX_GROUP SET IsVisible = 0 UPDATE CFG_BranchProfile SET IsVisible = 0");
    const auto before = all();
    WhenModal([](TForm &) { Press(Qt::Key_F9); });
    EditRegisterEntry(
        db1->ExecuteCommand("SELECT RegisterKey FROM GL_CHECKBOOK_REGISTER WHERE PAYEE = 'Stamps'").toInt(), "PAYROLL");
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(all(), before);
}

TEST_F(Statement, PaidChecksAreCleared)
{
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = 'S' "
                        "WHERE ConfigKey = 'Korvel\\Brevane\\ReconcileCheckbook\\FileImportFormat' "
                        "INSERT JexSysConfig (ConfigKey, ValueString) "
                        "SELECT 'Korvel\\Brevane\\ReconcileCheckbook\\FileImportFormat', 'S' "
                        "WHERE NOT EXISTS (SELECT * FROM JexSysConfig "
                        "WHERE ConfigKey = 'Korvel\\Brevane\\ReconcileCheckbook\\FileImportFormat')");
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET DD_AccountNumber = '0123-4567' WHERE CheckbookKey = 'OPERATING' "
                        "INSERT GL_CHECKBOOK_REGISTER (CheckbookKey, Type, CheckNumber, checkdate, PAYEE, Amount) "
                        "VALUES ('OPERATING', 'M', '000000000012345', GETDATE(), 'Paid', -125.5), "
                        "('OPERATING', 'M', '000000000012345', GETDATE(), 'Same number', -9), "
                        "('OPERATING', 'PR', '000000000012346', GETDATE(), 'Partly deposited', -684.75) "
                        "DECLARE @deposited int = SCOPE_IDENTITY() "
                        "INSERT GL_CHECKBOOK_REGISTER (CheckbookKey, Type, CheckNumber, checkdate, Amount, IsVoid, "
                        "VoidDate) VALUES ('OPERATING', 'M', '99999', GETDATE(), -1, 1, '1/2/2027') "
                        "INSERT PRHistPaid (CheckRegisterKey, CHECKMETHOD, PayAmount) "
                        "SELECT @deposited, 'P', 484.75 UNION ALL SELECT @deposited, 'D', 200");
    const QString file = Write("paid.txt", "  1234567    0000012345000000012550010225\n"
                                           "  1234567    0000012346000000048475010225\n"
                                           "  1234567    0000012346000000048475010225\n" // paid twice
                                           "  1234567    0000099999000000000100010225\n");
    LogIn("PAULA"); // the server lets her
    WhenModal([&](TForm &form) {
        Type(&form, "pdneDaysBack", "30");
        Type(&form, "pdeFile", file);
        Press(Qt::Key_Return);
        SavePicture(&form, "PaidChecks");
        EXPECT_EQ(form.Find<TJexGridSQL>("gridFile")->CellText("Warnings", 4), "This check was voided on 01/02/2027");
        Answer(mrYes); // another isn't found
        ClickMenu(form, "Continue");
        form.SetModalResult(mrCancel);
    });
    ImportPaidChecks({"OPERATING"});
    EXPECT_TRUE(TakeMessages().contains("2 checks are not ready"));
    EXPECT_EQ(db1->GetOneColumn("SELECT ReconcileStatus FROM GL_CHECKBOOK_REGISTER "
                                "WHERE CheckNumber = '000000000012345' ORDER BY PAYEE",
                                1),
              (QStringList{"C", "N"}));
    EXPECT_EQ(db1->GetOneColumn("SELECT P.ReconcileStatus FROM PRHistPaid P "
                                "JOIN GL_CHECKBOOK_REGISTER R ON R.RegisterKey = P.CheckRegisterKey "
                                "WHERE R.PAYEE = 'Partly deposited' ORDER BY P.CHECKMETHOD DESC",
                                1),
              (QStringList{"C", "N"}));
}
} // namespace
