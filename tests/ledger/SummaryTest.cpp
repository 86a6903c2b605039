// The money that is held for clients: adjustments and transfers become ledger batches.
#include "controls/fields/JexCombo.h"
#include "controls/fields/JexComboControl.h"
#include "foundation/database/SqlText.h"
#include "foundation/user/Security.h"
#include "foundation/user/User.h"
#include "ledger/Books.h"
#include "ledger/banks/Splits.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/ScreenRegister.h"
#include "support/AgencyTest.h"

namespace
{
// Drives the screens for pending reserve adjustments, transfers, reserve lines and check requests,
// then reads the tables back through SQL to see what they left. A test registers a handler with
// WhenModal before the call that opens the window, so handlers are nested in the order of the
// windows. Answers to questions are queued with Answer in the same way, before the step that asks.
// All tests share db1 and the collected messages, which TakeMessages hands out. The fixture sets
// up security and the billing right before a test body opens its first screen.
class AccountingSummary : public AgencyTest
{
protected:
    AccountingSummary()
    {
        JexSecurityManager.Initialize(*db1);
        User.IsBillingEdit = true;
    }
    // A default-constructed manager takes the place of the one set up from this test's database,
    // so nothing of it reaches the next test.
    ~AccountingSummary() override { JexSecurityManager = {}; }
    // The result comes back as text, so expectations below are strings and must match the
    // database's formatting, such as "100.0000" for an amount.
    static QString Value(const QString &select) { return db1->ExecuteCommand(select); }
    // The caption must match the menu's own text, markup included: the transfer item is found only
    // as "Add Internal<br>Transfer".
    static void Choose(TForm &form, const char *caption)
    {
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption(caption));
    }
    // Picks by position, for lists where it doesn't matter which entry is taken; where a certain
    // account or line is needed the tests use SelectCode instead.
    static void Select(TForm &form, const char *field, int item)
    {
        auto *combo = form.Find<TJexCombo>(field);
        combo->SetItemIndex(item);
    }
    // Each entry is account and balance in one string, such as "Reserve 1 -250.00". The order of
    // the report's rows is kept, so a comparison with a QStringList checks the order as well.
    static QStringList Reserves(const QString &department, int days = 0) // what the report says is left of them
    {
        QStringList reserves;
        for (const TNamedRow &row : db1->Rows(Sql("EXECUTE RP_EXPACCSUM ?, ?, '0'", department, InDays(days))))
            if (row.Text("Section") == u"Reserves")
                reserves << row.Text("Account") + ' ' + row.Money("Balance").ToString();
        return reserves;
    }
};

TEST_F(AccountingSummary, AdjustmentsAndTransfersBecomeABatchThatAgrees)
{
    // The three inner handlers are each registered just before the menu item that opens their
    // window. Registered any later, the window would already be waiting with nobody to fill it.
    WhenModal([&](TForm &list) {
        WhenModal([&](TForm &adjustment) {
            Type(&adjustment, "pdneAmount", "100");
            Select(adjustment, "pdcbReason", 0);
            adjustment.Find<TJexCombo>("pdcbAccount")->SelectCode("5000");
            adjustment.Find<TJexCombo>("pdcbLine")->SelectCode("4");
            SavePicture(&adjustment, "SummaryAdjustment");
            Press(Qt::Key_F9);
        });
        Choose(list, "Add Adjustment");
        WhenModal([&](TForm &transfer) {
            Type(&transfer, "pdneAmount", "250");
            transfer.Find<TJexCombo>("pdcbLineFrom")->SelectCode("4");
            transfer.Find<TJexCombo>("pdcbLineTo")->SelectCode("5");
            SavePicture(&transfer, "SummaryTransfer");
            Press(Qt::Key_F9);
        });
        Choose(list, "Add Internal<br>Transfer");
        // The transfer was entered with lines alone, so the other corporation is put in by SQL. It
        // has to happen before "Create Batch", which makes the ledger lines from these rows.
        db1->ExecuteCommand("UPDATE GL_PENDING_TARNEL_TRANSFER SET is_external = 1, CorporationTo = 2");
        SavePicture(&list, "SummaryAdjustments");
        WhenModal([&](TForm &batch) {
            Type(&batch, "pdeDescription", "Corrections");
            Select(batch, "pdcbOwner", 0);
            Select(batch, "pdcbCorporation", 0);
            Press(Qt::Key_F9);
        });
        Choose(list, "Create Batch");
        // Ends the modal list; without it OpenScreen below would not return.
        list.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadAccountingSummaryAdjustments, {.Modal = true});
    EXPECT_EQ(TakeMessages(), "");
    // The batch key isn't shown to the test, so the newest one is taken. "lines" starts at FROM,
    // so that each check can put its own select list in front of it.
    const QString batch = Value("SELECT MAX(batch_id) FROM GL_PENDING_BATCH"),
                  lines = " FROM GL_PENDING_TRANSACTION T JOIN GL_PENDING_JOURNAL J ON J.journal_id = T.journal_id "
                          "WHERE J.batch_id = " +
                          batch;
    EXPECT_EQ(Value("SELECT COUNT(*)" + lines), "6") << "two, and four between two corporations";
    // Both totals are packed into one number: 100 for the adjustment and 250 twice for the
    // transfer make 600 on each side, and 600 * 1000 + 600 is 600600.
    EXPECT_EQ(Value("SELECT SUM(T.dr_amount) * 1000 + SUM(T.cr_amount)" + lines), "600600.0000");
    // Equal totals could still hide one corporation paying for the other. Grouping by journal and
    // corporation counts the groups whose debits and credits differ, and there must be none.
    EXPECT_EQ(Value("SELECT COUNT(*) FROM (SELECT J.journal_id" + lines +
                    " GROUP BY J.journal_id, T.Corporation HAVING SUM(T.dr_amount) <> SUM(T.cr_amount)) X"),
              "0")
        << "each corporation's side agrees";
    ExpectMoneyHolds(*db1);

    Books::Post(batch);
    // Two counts are joined as text, not added: "0" and "0" give "00".
    EXPECT_EQ(Value("SELECT COUNT(*) FROM GL_PENDING_TARNEL") +
                  Value("SELECT COUNT(*) FROM GL_PENDING_TARNEL_TRANSFER"),
              "00")
        << "they wait no longer";
}

// Starts from a batch that has a transfer but no journal yet, changes the transfer on the screen,
// and expects the ledger lines to show the new target line.
TEST_F(AccountingSummary, ABatchFollowsItsTransfers)
{
    // The transfer below stays within corporation 1, so its department must belong to a tax group
    // of that corporation.
    const QString department = Value("SELECT MIN(B.Department) FROM CFG_BranchProfile B "
                                     "JOIN PR_TAX_GROUP G ON G.PRTaxGroupKey = B.PRTaxGroupKey "
                                     "WHERE G.corporation = 1");
    const QString batch =
        QString::number(db1->Insert("INSERT GL_PENDING_BATCH (Description, Status, Source, Corporation) "
                                    "VALUES ('Corrections', 'E', 'GLM', 1)"));
    // The reason's key is looked up by its code. If no reason had the code INTXFER, the SELECT
    // would be empty and no transfer would be inserted.
    db1->ExecuteCommand(
        Sql("INSERT GL_PENDING_TARNEL_TRANSFER (batch_id, CorporationFrom, DepartmentFrom, CorporationTo, "
            "DepartmentTo, amount, date, is_debit, is_external, LineIDFrom, LineIDTo, reason_id) "
            "SELECT ?, 1, ?, 1, ?, 250, '20260105', 1, 0, 4, 5, Reason_ID FROM AccountingSummaryAdjustmentReasons "
            "WHERE Reason_Code = 'INTXFER'",
            batch.toInt(), department.toInt(), department.toInt()));
    db1->ExecuteCommand("UPDATE CodeAccountingSummaryClientReserve SET account = 1000 WHERE Code = 6");
    WhenModal([&](TForm &list) {
        WhenModal([&](TForm &transfer) {
            transfer.Find<TJexCombo>("pdcbLineTo")->SelectCode("6"); // the list shows only the other one
            Press(Qt::Key_F9);
        });
        Choose(list, "Edit");
        Choose(list, "Close");
    });
    // With a batch as Key the list works on the transfers of that batch, where the other tests
    // open it without one.
    OpenScreen(TLoader::LoadAccountingSummaryAdjustments, {.Key = batch, .Modal = true});
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Value("SELECT SUM(T.cr_amount) FROM GL_PENDING_TRANSACTION T "
                    "JOIN GL_PENDING_JOURNAL J ON J.journal_id = T.journal_id "
                    "WHERE T.Account = 1000 AND J.batch_id = " +
                    batch),
              "250.0000");

    // What is left of each line stays known once the ledger has it.
    db1->ExecuteCommand("UPDATE GL_PENDING_BATCH SET Status = 'A', approved_user = 'PAULA' WHERE batch_id = " + batch +
                        " EXECUTE GL_BATCH_POST " + batch);
    EXPECT_EQ(Reserves(department), (QStringList{"Reserve 1 -250.00", "Reserve 3 250.00"}));
}

// Plays two races against a colleague: first the adjustment goes into another batch while it is
// being edited, then while it stands in the list waiting for a batch.
TEST_F(AccountingSummary, AnAdjustmentStaysAsTheBatchOfAColleagueHasIt)
{
    db1->ExecuteCommand("INSERT GL_PENDING_TARNEL (Corporation, department, Date, amount, account, reserve_line, "
                        "is_reserve, reason_id, reserve_id) SELECT 1, MIN(Department), '1/1/2027', 100, 6300, 4, 1, "
                        "(SELECT Reason_ID FROM AccountingSummaryAdjustmentReasons WHERE Reason_Code = 'CORRECT'), 4 "
                        "FROM CFG_BranchProfile");
    // Writes straight to the table behind the open window, so the screen can learn of the other
    // batch only by looking at the row again.
    const auto quicker = [] { db1->ExecuteCommand("UPDATE GL_PENDING_TARNEL SET batch_id = 999"); };
    WhenModal([&](TForm &list) {
        WhenModal([&](TForm &adjustment) {
            Type(&adjustment, "pdneAmount", "150");
            // Must come after the form is loaded and before F9, or there is no conflict to find
            // when saving.
            quicker();
            Press(Qt::Key_F9);
            EXPECT_TRUE(TakeMessages().contains("Ledger Batch is 999"));
            // The refused save leaves the form open with 150 still typed in. This answers the
            // question that comes on closing, so that the change is dropped.
            Answer(mrNo);
            Choose(adjustment, "Close");
        });
        Choose(list, "Edit");
        EXPECT_EQ(Value("SELECT amount FROM GL_PENDING_TARNEL"), "100.0000");

        // Frees the row for the second race. The list has to be refreshed to offer it again, and
        // the messages so far are thrown away so that only those of "Create Batch" are checked.
        db1->ExecuteCommand("UPDATE GL_PENDING_TARNEL SET batch_id = NULL");
        Choose(list, "Refresh");
        TakeMessages();
        quicker();
        Choose(list, "Create Batch");
        EXPECT_TRUE(TakeMessages().contains("no longer there")) << "an empty batch is made";
        Choose(list, "Close");
    });
    OpenScreen(TLoader::LoadAccountingSummaryAdjustments, {.Modal = true});
}

// Three rounds on the same screen: the same line chosen twice is refused, two different ones are
// saved, and a line that a pending adjustment uses can't be given up.
TEST_F(AccountingSummary, AClientChoosesItsReserveLines)
{
    const auto choose = [&](int line6, int line7) {
        WhenModal([=](TForm &form) {
            Select(form, "pdcbLine6", line6);
            Select(form, "pdcbLine7", line7);
            SavePicture(&form, "ClientReserveLines");
            Press(Qt::Key_F9);
            // A refused save leaves the result at mrNone and the form open, so it is cancelled
            // here. After a good save the form has its own result, which is left alone.
            if (form.ModalResult() == mrNone)
                form.SetModalResult(mrCancel);
        });
        OpenScreen(TLoader::LoadClientReserveLines, {.Modal = true});
    };
    // Two answers are queued for one round: the first for the message about the double line, the
    // second for the question on closing.
    Answer(mrOk);
    Answer(mrNo); // nothing is saved
    choose(1, 1);
    EXPECT_TRUE(TakeMessages().contains("cannot be used more than once"));
    choose(1, 0);
    // Both codes are read as one number: item 1 is code 21 and item 0 is code 20, so 21 * 100 + 20
    // is 2120.
    EXPECT_EQ(Value("SELECT Line6 * 100 + Line7 FROM AccountingSummaryClientReserve WHERE Corporation = 1"), "2120");
    WhenModal([](TForm &form) {
        Select(form, "pdcbLine6", 2);
        // The adjustment for code 21 appears only after the form is open, so the check has to be
        // made on saving. Item 2 would replace the 21 saved by the round before.
        db1->ExecuteCommand("INSERT GL_PENDING_TARNEL (Corporation, department, reserve_id) "
                            "SELECT Corporation, Department, 21 FROM AccountingSummaryClientReserve");
        Press(Qt::Key_F9);
        form.SetModalResult(mrCancel);
    });
    Answer(mrOk);
    Answer(mrNo); // nothing is saved
    OpenScreen(TLoader::LoadClientReserveLines, {.Modal = true});
    EXPECT_TRUE(TakeMessages().startsWith("Code 21 is being used in a pending adjustment"));
}

TEST_F(AccountingSummary, LinesAndReasonsAreSetUp)
{
    // Adds one record on a set-up screen. "field" and "text" are the entry that is read back after
    // saving, "fill" enters what else the record needs.
    const auto add = [&](TLoader loader, const char *field, const char *text,
                         const std::function<void(TForm &)> &fill) {
        WhenModal([=](TForm &form) {
            Choose(form, "Add");
            Type(&form, field, text);
            fill(form);
            Choose(form, "Save");
            EXPECT_EQ(TextOf(&form, field), text) << "the list shows another record";
            SavePicture(&form, QString("Summary%1").arg(NameOf(loader)));
            form.SetModalResult(mrCancel);
        });
        OpenScreen(loader);
        EXPECT_EQ(TakeMessages(), "");
    };
    add(TLoader::LoadMasterReserveLines, "pdeDescription", "Vacation reserve",
        [](TForm &form) { form.Find<TJexCombo>("pdcbAccount")->SelectCode("2400"); });
    // The code was never typed in: the new line gets 100 when it is saved.
    EXPECT_EQ(Value("SELECT Code FROM CodeAccountingSummaryClientReserve "
                    "WHERE Description = 'Vacation reserve' AND IsReserve = 1"),
              "100");
    add(TLoader::LoadAccountingSummaryReasons, "pdeReason", "Rebate",
        [](TForm &form) { Select(form, "pdcbReportGroup", 1); });
    // ClientCost isn't entered either; it follows from the report group chosen above.
    EXPECT_EQ(Value("SELECT ClientCost FROM AccountingSummaryAdjustmentReasons WHERE Reason = 'Rebate'"), "1");
}

// Follows one check request from its refusals to the voucher, its splits, the approval and the
// void, and looks at the reserves again at the end.
TEST_F(AccountingSummary, ACheckIsPaidOutOfReserveLines)
{
    // The number of batches is kept to show later that a refused request leaves none behind.
    const QString department = Value("SELECT MIN(B.Department) FROM CFG_BranchProfile B "
                                     "JOIN PR_TAX_GROUP G ON G.PRTaxGroupKey = B.PRTaxGroupKey "
                                     "WHERE G.corporation = 1"),
                  vendor = Value("SELECT MIN(Vendor_ID) FROM Address WHERE Vendor_ID > ''").trimmed(),
                  batches = Value("SELECT COUNT(*) FROM Batch");
    db1->ExecuteCommand("UPDATE JexSysConfig SET ValueString = (SELECT MIN(Code) FROM CodeVendorClassification) "
                        "WHERE ConfigKey = 'Korvel\\Funding\\PEO\\VendorClassification'");
    db1->ExecuteCommand(Sql("UPDATE VendorAffiliated "
                            "SET Classification = (SELECT MIN(Code) FROM CodeVendorClassification), "
                            "branch_id = (SELECT MIN(Branch_ID) FROM CFG_BranchProfile WHERE Department = ?) "
                            "WHERE Vendor_ID = ?",
                            department.toInt(), vendor));
    // The vendor with the highest key moves to a branch of corporation 2 with the same department
    // and classification, so that the company is what keeps it out of the list.
    db1->ExecuteCommand(Sql(
        "INSERT PR_TAX_GROUP (PRTaxGroupKey, CompanyName1, corporation) VALUES ('OAK', 'Oak', 2) "
        "INSERT CFG_BranchProfile (Branch_ID, Branch_Name, Department, PRTaxGroupKey) VALUES ('OAK', 'Oak', ?, 'OAK') "
        "UPDATE VendorAffiliated SET Classification = (SELECT MIN(Code) FROM CodeVendorClassification), "
        "branch_id = 'OAK' WHERE Vendor_ID = (SELECT MAX(Vendor_ID) FROM VendorAffiliated)",
        department.toInt()));
    // Without this category the first balanced request must fail; it is inserted again further
    // down.
    db1->ExecuteCommand("UPDATE GL_CHECKBOOK_CATEGORY SET Account = NULL WHERE Account = 2400");
    WhenModal([&](TForm &form) {
        for (const auto &[field, code] :
             {std::pair{"pdcbDepartment", Value("SELECT dbo.fmt_department(" + department + ")")},
              {"pdcbVendor", vendor}}) {
            auto *combo = form.Find<TJexCombo>(field);
            combo->SelectCode(code);
            // Qt sends activated only when a user picks an entry, so it is sent by hand after the
            // code is set.
            emit combo->Box()->activated(combo->GetItemIndex());
        }
        EXPECT_LT(form.Find<TJexCombo>("pdcbVendor")->IndexOfCode(Value("SELECT MAX(Vendor_ID) FROM VendorAffiliated")),
                  0)
            << "another company's";
        // 300 and 200 make 500, so a check of 600 is refused and one of 500 passes on to the next
        // test of the request.
        Type(&form, "pdneLine4", "300");
        Type(&form, "pdneLine6", "200");
        Type(&form, "pdneCheckAmount", "600");
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("Please balance the check amount"));
        Type(&form, "pdneCheckAmount", "500");
        SavePicture(&form, "SummaryCheckRequest");
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("Checkbook category was not found for reserve line Reserve 1"));
        EXPECT_EQ(Value("SELECT COUNT(*) FROM Batch"), batches);
        db1->ExecuteCommand("INSERT GL_CHECKBOOK_CATEGORY (Description, Account) VALUES ('Client reserve', 2400)");
        // An invoice of the same vendor and amount makes the request look like a second entry.
        // With mrNo it is dropped, and the row is deleted before the last try.
        db1->ExecuteCommand(
            Sql("INSERT AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount) "
                "VALUES (0, ?, 'INV', dbo.AgencyDay(), 500)",
                vendor));
        Answer(mrNo);
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("has been entered already"));
        db1->ExecuteCommand("DELETE AP_PENDING_DOCUMENT WHERE batch_id = 0");
        // The request that goes through opens one more modal window, which is accepted with F9 as
        // well.
        WhenModal([](TForm &) { Press(Qt::Key_F9); });
        Press(Qt::Key_F9);
        if (form.ModalResult() == mrNone)
            form.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadAccountingSummaryCheckRequest, {.Modal = true});
    EXPECT_EQ(TakeMessages(), "");
    const QString lines = "FROM AP_PENDING_DOCUMENT D JOIN AP_PENDING_DOCUMENT_DETAIL X "
                          "ON X.document_id = D.document_id AND X.Reason_ID > 0 "
                          "JOIN Batch B ON B.BatchKey = D.batch_id "
                          "WHERE D.Amount = 500 AND B.Type = 'AP-INVOICE' AND D.document_type = 'INV'";
    // Each amount is weighted with its line: 300 * 4 + 200 * 6 is 2400, while the two amounts
    // swapped would give 2600.
    EXPECT_EQ(Value("SELECT SUM(X.Amount * X.reserve_id) " + lines), "2400.0000") << "300 of line 4 and 200 of line 6";
    WhenModal([](TForm &voucher) {
        Type(&voucher, "pdeDescription", "Client's insurance");
        Press(Qt::Key_F9);
    });
    // Only the description is changed on the voucher. Its details must keep their reserve lines,
    // so the weighted sum is checked again.
    OpenScreen(TLoader::LoadVoucher, {.Key = Value("SELECT MAX(D.document_id) " + lines),
                                      .Context = Value("SELECT MAX(D.batch_id) " + lines),
                                      .More = {"0"},
                                      .Modal = true});
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(Value("SELECT SUM(X.Amount * X.reserve_id) " + lines + " AND D.Description LIKE 'Client%'"), "2400.0000");

    // What the agency bears itself is no longer taken from the reserve.
    const int voucher = Value("SELECT MAX(D.document_id) " + lines).toInt();
    TSplits splits{smVoucher};
    splits.Read(voucher, false);
    // std::exchange puts "Rent" in and returns the former category, which is needed to restore the
    // split below.
    const QString category = std::exchange(splits.Lines[0].Category, "Rent");
    splits.WriteVoucher(voucher, false);
    // The join takes only details with a reason, so of the two the one changed to "Rent" drops
    // out.
    EXPECT_EQ(Value("SELECT COUNT(*) " + lines), "1");
    splits.Lines[0].Category = category;
    // Brings the second detail back; the balances below count on both.
    splits.WriteVoucher(voucher, false);

    // When it is void in a later week, the summaries before it stay as they were.
    const QString document = Value("SELECT MAX(D.document_id) " + lines);
    db1->ExecuteCommand("EXECUTE AP_BATCH_APPROVE " + Value("SELECT MAX(D.batch_id) " + lines));
    db1->ExecuteCommand("EXECUTE AP_DOCUMENT_VOID " + document + ", '" + InDays(9) + "'");
    // The void is dated nine days ahead. The report for day 7 still has both amounts taken, the
    // one for day 14 shows them back at zero, and by day 21 there is nothing left to list.
    EXPECT_EQ(Reserves(department, 7), (QStringList{"Reserve 1 -300.00", "Reserve 3 -200.00"}));
    EXPECT_EQ(Reserves(department, 14), (QStringList{"Reserve 1 0.00", "Reserve 3 0.00"}));
    EXPECT_EQ(Reserves(department, 21), QStringList());
}

// Payroll of last week is posted today: no summary had it yet.
TEST_F(AccountingSummary, WhatIsPostedLateIsInTheWeekOfItsPosting)
{
    const int department = Value("SELECT MIN(Department) FROM GL_DEPARTMENT").toInt();
    // The transaction is dated ten days back, while its batch and journal are only being inserted
    // now.
    db1->ExecuteCommand(Sql("INSERT GL_BATCH (batch_id) VALUES (900001) "
                            "INSERT GL_JOURNAL (journal_id, batch_id) VALUES (900001, 900001) "
                            "INSERT GL_TRANSACTION (transaction_id, journal_id, Corporation, Department, Account, "
                            "transaction_date, dr_amount) VALUES (900001, 900001, 1, ?, 5000, ?, 100)",
                            department, InDays(-10)));
    // Pairs of a day and the number of rows expected: none for 14 days ago, one for 7 days ago and
    // for today, none a week ahead. A failure prints the day.
    for (const auto &[day, lines] : {std::pair(-14, 0), {-7, 1}, {0, 1}, {7, 0}})
        EXPECT_EQ(db1->GetRows(Sql("EXECUTE RP_EXPACCSUM ?, ?, '0'", department, InDays(day))).size(), lines) << day;
}
} // namespace
