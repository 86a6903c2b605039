// Files of checks that customers sent to the bank.
#include "receivables/Lockbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "platform/Exception.h"
#include "platform/forms/SmoothMenu.h"
#include "receivables/LockboxFile.h"
#include "receivables/Payment.h"
#include "support/AgencyTest.h"
#include "support/Money.h"

#include <QFile>

namespace
{
class Lockbox : AtNewYear, public AgencyTest
{
protected:
    static QString Value(const QString &select) { return db1->ExecuteCommand(select); }
    static void Setting(const char *key, const char *value)
    {
        const QString name = QString("Korvel\\Brevane\\ElectronicBanking\\") + key;
        db1->ExecuteCommand(
            Sql("DELETE JexSysConfig WHERE ConfigKey = ? INSERT JexSysConfig (ConfigKey, ValueString) VALUES (?, ?)",
                name, name, value));
    }
    // A line of 80 characters with texts at their columns, counted from 1.
    static QString Line(const std::vector<std::pair<int, const char *>> &fields)
    {
        QString line(80, u' ');
        for (const auto &[column, text] : fields)
            line.replace(column - 1, qsizetype(strlen(text)), text);
        return line + '\n';
    }
    QString Write(const QString &text) const
    {
        QFile file(FFolder.filePath("lockbox.txt"));
        EXPECT_TRUE(file.open(QFile::WriteOnly));
        file.write(text.toLatin1());
        return file.fileName();
    }
};

// Invoices 30 (4,954.20) and 42 (4,729.40) of profile 00000019 are open.
TEST_F(Lockbox, TheStandardFilePaysWhatAgrees)
{
    Setting("LockboxNumberFormat", "IVC");
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK SET DD_AccountNumber = '55-0001111' WHERE CheckbookKey = 'PAYROLL' "
                        "UPDATE GL_CHECKBOOK SET DD_AccountNumber = NULL WHERE CheckbookKey <> 'PAYROLL'");
    const QString file = Write(
        "\u00EF\u00BB\u00BF\r\n" + // as some programs begin a file
        Line({{1, "5"}, {21, "0550001111"}}) +
        Line({{1, "6"}, {8, "0000495420"}, {18, "071000013"}, {27, "0000012345"}, {37, "00000771"}}) +
        Line({{1, "4"}, {12, "30"}, {22, "0000495420"}}) +
        Line({{1, "6"}, {8, "0000472939"}, {18, "071000013"}, {27, "0000012345"}, {37, "00000772"}}) + // a cent short
        Line({{1, "4"}, {12, "42"}, {22, "0000472940"}}) +
        Line({{1, "6"}, {8, "0000495420"}, {18, "071000013"}, {27, "0000012345"}, {37, "00000771"}}) + // once more
        Line({{1, "4"}, {12, "30"}, {22, "0000495420"}}));
    LockboxFile lockbox(LockboxFile::Standard);
    lockbox.Read(file);
    EXPECT_EQ(lockbox.ProblemCount(), 2);
    const QString batch = Value("EXEC BATCH_ADD 'AR-PAYMENT', 'Test'");
    WhenModal([&](TForm &form) {
        Type(&form, "pdeFile", file);
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption("Refresh"));
        const auto *grid = form.Find<TJexGridSQL>("gridLockbox");
        EXPECT_EQ(grid->GetRowCount(), 3);
        EXPECT_EQ(grid->CellText("Check Number", 1), "00000771");
        SavePicture(&form, "LockboxImport");
        form.SetModalResult(mrCancel);
    });
    ImportLockbox(batch);
    lockbox.Save(batch, QDate(2027, 1, 4));
    db1->ExecuteCommand("EXECUTE AR_PAYMENT_APPROVE " + batch);
    ExpectMoneyHolds(*db1);
    EXPECT_EQ(Value("SELECT AmountBalance FROM AR_DOCUMENT WHERE DocumentKey = 'IVC000000000030'"), "0.0000");

    lockbox.Read(file);
    EXPECT_EQ(lockbox.ProblemCount(), 3) << "the same file again";

    // The bank cuts off the blanks at the end of its lines. Of a void payment the check may come again.
    db1->ExecuteCommand("UPDATE AR_PAYMENT SET checkout_spid = @@SPID WHERE Check_Number = '00000771' "
                        "EXEC AR_PAYMENT_DEPOSIT '1/4/2027' DECLARE @payment char(15) SELECT @payment = document_id "
                        "FROM AR_PAYMENT WHERE Check_Number = '00000771' EXEC AR_PAYMENT_VOID @payment, '1/5/2027'");
    lockbox.Read(Write(Line({{1, "5"}, {21, "0550001111"}}) + "6      00004954200710000130000012345" + "00000771\n" +
                       Line({{1, "4"}, {12, "30"}, {22, "0000495420"}})));
    EXPECT_EQ(lockbox.ProblemCount(), 0);

    const QString whole = Line({{1, "1"}}) + Line({{1, "5"}}) + Line({{1, "6"}}) + Line({{1, "9"}});
    lockbox.Read(Write(whole));
    EXPECT_THROW(lockbox.Read(Write(whole.chopped(81))), Exception) << "the end of the file is missing";

    // A damaged check is left out together with what it pays.
    const QString damaged = Write(Line({{1, "5"}, {21, "0550001111"}}) + Line({{1, "6"}, {8, "0000000100"}}) +
                                  Line({{1, "4"}, {12, "42"}}) + "6 cut off\n" + Line({{1, "4"}, {12, "54"}}));
    EXPECT_THROW(lockbox.Read(damaged), Exception);
    lockbox.Read(damaged, [](const QString &) { return true; });
    ASSERT_EQ(lockbox.Checks().size(), 1);
    EXPECT_EQ(lockbox.Checks()[0].Documents.size(), 1);
}

// A parent pays for its companies, who are customers of their own.
TEST_F(Lockbox, ACheckForTwoCustomersIsSavedAsItWas)
{
    const QString batch = Value("EXEC BATCH_ADD 'AR-PAYMENT', 'Test'"), payment = "PMT000000009001";
    db1->ExecuteCommand(
        Sql("INSERT AR_PENDING_PAYMENT (document_id, primary_billing_id, document_date, Amount, Checkbook, "
            "PAYMENT_METHOD, batch_id) VALUES (?, '00000019', '1/8/2027', 5954.20, 'PAYROLL', 'CK', ?) "
            "INSERT AR_PENDING_PAYMENT_APPLY (document_id, applied_document_id, Amount) "
            "SELECT ?, 'IVC000000000030', 4954.20 UNION ALL SELECT ?, MAX(DocumentKey), 1000 FROM AR_DOCUMENT "
            "WHERE BillingProfileKey <> '00000019' AND DocumentKey LIKE 'IVC%' AND AmountBalance > 1000",
            payment, batch.toInt(), payment, payment));
    const char *const applied = "SELECT * FROM AR_PENDING_PAYMENT_APPLY ORDER BY 2";
    const auto before = db1->GetRows(applied);
    ASSERT_EQ(before.size(), 2);
    WhenModal([&](TForm &form) {
        Press(Qt::Key_F9);
        form.SetModalResult(mrCancel);
    });
    EnterPayments({batch, "Test", payment, QDate(2027, 1, 8), false});
    EXPECT_EQ(db1->GetRows(applied), before);
    EXPECT_EQ(TakeMessages(), "");
    for (const QString &step : {"EXEC AR_PAYMENT_APPROVE " + batch,
                                QString("UPDATE AR_PAYMENT SET checkout_spid = @@SPID "
                                        "WHERE document_id = 'PMT000000009001' "
                                        "EXEC AR_PAYMENT_DEPOSIT '1/8/2027'"),
                                QString("EXEC AR_PAYMENT_VOID 'PMT000000009001', '1/9/2027'")}) {
        db1->ExecuteCommand(step);
        ExpectMoneyHolds(*db1); // what each of them owes, too
    }
}

TEST_F(Lockbox, TheBanksOwnFileKeepsEveryCheck)
{
    Setting("LockboxNumberFormat", "IVC");
    Setting("LockboxDefaultCheckbook", "PAYROLL");
    Setting("LockboxStagingBillingProfileKey", "00000002");
    const auto check = [](const char *type, const char *batch, const char *amount, const char *document,
                          const char *paid, const char *number) {
        return Line({{1, type},
                     {3, batch},
                     {7, "001"},
                     {11, amount},
                     {22, document},
                     {38, paid},
                     {53, number},
                     {64, "071000013"}});
    };
    const QString checks = Line({{1, "1"}, {12, "0098765"}}) +
                           check("6", "001", "0000600000", "0000000000030", "00000000495420", "0000000801") +
                           check("4", "001", "", "0000000000042", "00000000104580", "0000000801") +
                           check("6", "002", "0000010000", "", "00000000010000", "0000000802"); // nobody knows for what
    LockboxFile lockbox(LockboxFile::Harris);
    EXPECT_THROW(lockbox.Read(Write(checks)), Exception) << "the end of the file is missing";
    EXPECT_THROW(lockbox.Read(Write(checks.left(checks.indexOf('\n') + 10))), Exception) << "even of the first check";
    lockbox.Read(Write(checks + Line({{1, "8"}, {11, "0000610000"}})));
    lockbox.Save({}, QDate(2027, 1, 4));
    const QStringList batches = db1->GetOneColumn("SELECT DISTINCT batch_id FROM IMPORT_LOCKBOX ORDER BY 1", 1);
    ASSERT_EQ(batches.size(), 2);
    for (const QString &batch : batches)
        db1->ExecuteCommand("EXECUTE AR_PAYMENT_APPROVE " + batch);
    ExpectMoneyHolds(*db1);
    EXPECT_EQ(Value("SELECT AmountBalance FROM AR_DOCUMENT WHERE DocumentKey = 'IVC000000000042'"), "3683.6000");
    EXPECT_EQ(Value("SELECT AmountBalance FROM AR_DOCUMENT WHERE BillingProfileKey = '00000002' AND BatchKey = " +
                    batches[1]),
              "100.0000");
}

// Of 500.00 an invoice gets 300.00; a reserve line of a client gets what is left.
TEST_F(Lockbox, WhatIsLeftOverGoesToAReserveLine)
{
    Setting("LockboxFileFormat", "HARRIS");
    db1->ExecuteCommand("DELETE JexSysConfig WHERE ConfigKey = 'Korvel\\Funding\\PEO\\Activate' "
                        "INSERT JexSysConfig (ConfigKey, ValueString) "
                        "VALUES ('Korvel\\Funding\\PEO\\Activate', 'YES')");
    const QString batch = Value("EXEC BATCH_ADD 'AR-PAYMENT', 'Test'"), payment = "PMT000000009001";
    db1->ExecuteCommand(
        Sql("INSERT AR_PENDING_PAYMENT (document_id, primary_billing_id, document_date, Amount, Checkbook, "
            "PAYMENT_METHOD, batch_id) VALUES (?, '00000019', '1/8/2027', 500, 'PAYROLL', 'CK', ?)",
            payment, batch.toInt()));
    db1->ExecuteCommand(Sql("INSERT IMPORT_LOCKBOX (document_id, batch_id, primary_billing_id, AmountOriginal) "
                            "VALUES (?, ?, '00000019', 500)",
                            payment, batch.toInt()));
    WhenModal([&](TForm &form) {
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption("Save"));
    });
    EnterPayments({batch, "Test", payment, QDate(2027, 1, 8), false});
    EXPECT_EQ(Value("SELECT Amount * 1000 + ISNULL(amount_transfer, 0) FROM AR_PENDING_PAYMENT WHERE document_id = '" +
                    payment + "'"),
              "500000.0000")
        << "what nobody transferred stays with the payment";
    WhenModal([&](TForm &form) {
        form.Find<TJexGridSQL>("gridDocuments")->SelectRow({"Document ID"}, {"IVC000000000030"});
        Type(&form, "pdneApply", "300");
        Click(&form, "btnApply");
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        WhenModal([&](TForm &transfer) {
            transfer.Find<TJexCombo>("pdcbCorporation")->SetItemIndex(0);
            transfer.Find<TJexCombo>("pdcbDepartment")->SetItemIndex(0);
            transfer.Find<TJexCombo>("pdcbLine")->SelectCode("4");
            transfer.Find<TJexCombo>("pdcbReason")->SetItemIndex(0);
            SavePicture(&transfer, "LockboxTransfer");
            Press(Qt::Key_F9);
        });
        menu->MenuItemByCaption("Transfer")->SubMenuItemByCaption("To Reserve Line")->OnClick();
        menu->Click(menu->MenuItemByCaption("Save"));
    });
    EnterPayments({batch, "Test", payment, QDate(2027, 1, 8), false});
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(
        Value("SELECT Amount * 1000 + amount_transfer FROM AR_PENDING_PAYMENT WHERE document_id = '" + payment + "'"),
        "300200.0000");
    db1->ExecuteCommand("EXECUTE AR_PAYMENT_APPROVE " + batch);
    ExpectMoneyHolds(*db1);
    EXPECT_EQ(Value("SELECT AmountBalance FROM AR_DOCUMENT WHERE DocumentKey = 'IVC000000000030'"), "4654.2000");
    EXPECT_EQ(Value("SELECT COUNT(*) FROM IMPORT_LOCKBOX"), "0") << "the reserve line waits for nothing any more";
}
} // namespace
