// The road of a vendor's money on the screens: his record, his invoice, the check, the checkbook, the bank.
#include "controls/fields/DateRange.h"
#include "controls/fields/JexCheckbox.h"
#include "controls/fields/JexCombo.h"
#include "controls/grids/JexGridSQL.h"
#include "foundation/database/SqlText.h"
#include "foundation/services/BatchTypes.h"
#include "foundation/user/User.h"
#include "ledger/Books.h"
#include "platform/forms/PrintPreview.h"
#include "platform/forms/SmoothMenu.h"
#include "screens/register/ScreenRegister.h"
#include "screens/register/WindowQueue.h"
#include "support/AgencyTest.h"
#include "support/Money.h"

#include <QPrinter>
#include <QScopedValueRollback>

namespace
{
// Drives the payables screens as a clerk would, with typed fields, clicks and keys, and then reads
// the database through db1 to see what was stored. An invoice goes into a batch of pending
// documents, is approved, is paid through a second batch that is approved too, and ends as a
// numbered check in the checkbook register. What happens inside a modal form is handed to
// WhenModal before the call that opens it, since that call comes back only after the form has
// closed. Answer likewise comes before the key that raises the question. TakeMessages hands over
// what has gathered, so a test takes expected messages before it checks that there are no others.
class Payments : public AgencyTest
{
protected:
    // The user is shared by the whole program, so the right is set in the constructor, before the
    // body of a test opens its first screen.
    Payments() { User.IsBillingEdit = true; }
    // Results are compared as text, so the expected values carry the form the database gives them:
    // money with four decimals, as in 250.0000. Trimming takes off the padding at the ends, but
    // not the padding inside a joined string.
    static QString Value(const QString &select) { return db1->ExecuteCommand(select).trimmed(); }
    // The item is found by its caption, so a menu entry that is renamed must be renamed in these
    // tests as well.
    static void ClickMenu(TForm &form, const char *caption)
    {
        auto *menu = form.Find<TJexSmoothMenu>("mnuMain");
        menu->Click(menu->MenuItemByCaption(caption));
    }
    static void Choose(TForm &form, const char *field, const char *description)
    {
        auto *combo = form.Find<TJexCombo>(field);
        const int item = combo->IndexOfDescription(description);
        EXPECT_GE(item, 0) << field << ": " << combo->GetItems().join(" | ").toStdString();
        combo->SetItemIndex(item);
    }
    // The screen is told the type of the batch, which is read from the batch itself, so a caller
    // needs no more than the key.
    static void EditBatch(const QString &batch)
    {
        OpenScreen(
            TLoader::EditAccountingBatch,
            {.Key = batch, .Context = "AP", .More = {Value("SELECT Type FROM Batch WHERE BatchKey = " + batch), "O"}});
    }
    // The money check belongs to the approval, so a batch that upsets the books fails here and not
    // some steps later.
    static void Approve(const QString &batch)
    {
        OpenScreen(TLoader::ApproveAccountingBatch, {.Key = batch, .Context = "AP"});
        ExpectMoneyHolds(*db1);
    }
};

TEST_F(Payments, AVendorHasAnAddressBeforeHeIsPaid)
{
    OpenScreen(TLoader::LoadVendorMaster);
    TForm &vendor = *g_wq.NewestForm();
    Type(&vendor, "pdeVendorName", "Rose City Office Supply");
    vendor.Find<TJexCombo>("pdcbClassification")->SetItemIndex(0);
    // Both handlers have to wait before CallLookup is called, because the address form and the
    // list come up while that call is still running.
    WhenModal([&](TForm &address) {
        SavePicture(&address, "VendorAddress");
        Type(&address, "pdeAddress1", "12 Burnside St");
        Type(&address, "pdePostalCode", "97204");
        Press(Qt::Key_F9);
    });
    WhenModal([&](TForm &list) { list.SetModalResult(mrOk); });
    vendor.Find<TJexPanel>("pdeAddress")->CallLookup();
    SavePicture(&vendor, "Vendor");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().contains("has been successfully added"));
    // Three columns are joined into one text: 97204, then 12 Burnside St, then C. The postal code
    // was typed on the address form yet is read from the vendor, so saving must have copied it
    // there. The C was never typed and is what the vendor gets when nobody chooses an account
    // type.
    EXPECT_EQ(Value("SELECT RTRIM(V.postalcode) + A.Address1 + V.ACH_BankAccountType FROM VendorAffiliated V "
                    "JOIN Address A ON A.address_id = V.address_id WHERE V.Vendor_Name LIKE 'Rose City%'"),
              "9720412 Burnside StC");

    const QString key = Value("SELECT Vendor_ID FROM VendorAffiliated WHERE Vendor_Name LIKE 'Rose City%'");
    TForm *stored = Open(TLoader::LoadVendorMaster, {key});
    // The row has to go after the form has loaded it. The form then holds a vendor the database no
    // longer knows, and saving must say so instead of passing in silence.
    db1->ExecuteCommand(Sql("EXECUTE DELETE_VENDOR ?", key)); // by a colleague
    Type(stored, "pdeVendorName", "Rose City Supply");
    Press(Qt::Key_F9);
    EXPECT_TRUE(TakeMessages().startsWith("This record no longer exists."));
}

// Who only looks at the vendor of a stored invoice changes nothing else of it.
TEST_F(Payments, AStoredInvoiceKeepsItsTermsWhenItsVendorIsVisited)
{
    // The vendor's own terms are NET30, which would make an invoice of 4 January due on 3
    // February. This one is due on 11 January, with 880 to pay until the 7th and no terms of its
    // own, so terms taken over from the vendor would show at once.
    const QString vendor = Value("SELECT MIN(Vendor_ID) FROM VendorAffiliated WHERE discount_terms = 'NET30'"),
                  bills = Value("EXEC BATCH_ADD 'AP-INVOICE', 'Bills'"),
                  document =
                      Value(Sql("INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, "
                                "Description, Amount, TAX_GROUP, branch_id, address_id, due_date, discount_date, "
                                "discount_amount) SELECT ?, Vendor_ID, 'INV', '20270104', 'Rent', 900, 'LARK', 'PEO', "
                                "address_id, '20270111', '20270107', 880 FROM VendorAffiliated WHERE Vendor_ID = ? "
                                "SELECT CONVERT(int, SCOPE_IDENTITY())",
                                bills, vendor));
    // The single detail line carries the full 900, so that document and details agree when the
    // form saves them.
    db1->ExecuteCommand(Sql("INSERT INTO AP_PENDING_DOCUMENT_DETAIL (document_id, branch_id, Amount, Category) "
                            "SELECT ?, 'PEO', 900, MAX(Code) FROM GL_CHECKBOOK_CATEGORY",
                            document.toInt()));
    // Kept as text because it runs twice, before and after the visit. ISNULL is needed since the
    // terms were left empty, and one NULL would turn the whole joined string into NULL.
    const QString stored = "SELECT dbo.fmt_date(D.due_date) + ' ' + dbo.fmt_date(D.discount_date) + ' ' + "
                           "CONVERT(varchar(20), D.discount_amount) + ' ' + ISNULL(D.discount_terms, 'none') + ' ' + "
                           "CONVERT(varchar(9), X.Category) FROM AP_PENDING_DOCUMENT D "
                           "JOIN AP_PENDING_DOCUMENT_DETAIL X ON X.document_id = D.document_id "
                           "WHERE D.document_id = " +
                           document;
    const QString before = Value(stored);
    WhenModal([&](TForm &voucher) {
        // The focus enters the vendor field and moves on to the description with nothing typed in
        // between. That is the visit which must not fetch the vendor's terms.
        voucher.Find<TJexPanel>("pdeVendorID")->SetFocus();
        Type(&voucher, "pdeDescription", "Rent for January");
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadVoucher,
               {.Key = document, .Context = bills, .More = {QString::number(btAPInvoice)}, .Modal = true});
    EXPECT_EQ(TakeMessages(), "");
    // Shows that the form really saved. Without this, the next comparison would also hold if F9
    // had done nothing.
    EXPECT_EQ(Value("SELECT Description FROM AP_PENDING_DOCUMENT WHERE document_id = " + document), "Rent for January");
    EXPECT_EQ(Value(stored), before);
}

TEST_F(Payments, AVendorsCreditAsksForNoTerms)
{
    // No terms and no due date are typed here, and F9 must still save without a message.
    WhenModal([&](TForm &memo) {
        Type(&memo, "pdeVendorID", Value("SELECT MIN(Vendor_ID) FROM VendorAffiliated"));
        Type(&memo, "pdeDocumentDate", "01/04/2027");
        Type(&memo, "pdneAmount", "50");
        Type(&memo, "pdeDescription", "Returned");
        memo.Find<TJexCombo>("pdcbCategory")->SetItemIndex(0);
        memo.Find<TJexCombo>("pdcbBranch")->SelectCode("PEO");
        Press(Qt::Key_F9);
    });
    const QString credits = Value("EXEC BATCH_ADD 'AP-CREDIT', 'Credits'");
    OpenScreen(TLoader::LoadVoucher, {.Context = credits, .More = {QString::number(btAPCreditMemo)}, .Modal = true});
    EXPECT_EQ(TakeMessages(), "");
    // The 50 was typed without a sign and is stored as -50, because a credit lowers what is owed.
    // The condition on due_date checks a second thing: if the credit weren't due on its own date,
    // no row would be found and the comparison would fail.
    EXPECT_EQ(Value("SELECT Amount FROM AP_PENDING_DOCUMENT WHERE due_date = '20270104' AND batch_id = " + credits),
              "-50.0000");
}

TEST_F(Payments, AnInvoiceIsEnteredPaidPrintedAndStandsInTheCheckbook)
{
    // A vendor without ACH is chosen because the test goes on to print a check for him.
    const QString vendor = Value("SELECT MIN(Vendor_ID) FROM VendorAffiliated WHERE ACH_Activated = 0");
    const QString bills = Value("EXEC BATCH_ADD 'AP-INVOICE', 'Bills'");
    // The handlers are nested like the forms: the batch preview stays open while its menu opens
    // one voucher after the other. None of this runs before EditBatch is called further down.
    WhenModal([&](TForm &preview) {
        WhenModal([&](TForm &voucher) {
            Type(&voucher, "pdeVendorID", vendor);
            Type(&voucher, "pdeDocumentDate", "01/04/2027");
            Type(&voucher, "pdneAmount", "250");
            Type(&voucher, "pdeDocumentNumber", "12-3");
            Type(&voucher, "pdeDescription", "Paper");
            voucher.Find<TJexCombo>("pdcbCategory")->SetItemIndex(0);
            voucher.Find<TJexCombo>("pdcbBranch")->SelectCode("PEO");
            // The number 12-3 isn't an integer, and the form objects while the fields are being
            // filled. The message is taken here so that it doesn't turn up in a later check.
            EXPECT_TRUE(TakeMessages().contains("valid Integer"));
            SavePicture(&voucher, "Voucher");
            Press(Qt::Key_F9);
        });
        ClickMenu(preview, "Add Document");
        WhenModal([&](TForm &voucher) { // the vendor has sent it twice, or it was imported before
            Type(&voucher, "pdeVendorID", vendor);
            Type(&voucher, "pdeDocumentDate", "01/04/2027");
            Type(&voucher, "pdneAmount", "250");
            Type(&voucher, "pdeDocumentNumber", "123");
            Type(&voucher, "pdeDescription", "Paper");
            voucher.Find<TJexCombo>("pdcbCategory")->SetItemIndex(0);
            voucher.Find<TJexCombo>("pdcbBranch")->SelectCode("PEO");
            // The stored invoice is changed under the open form to try both ways of knowing a
            // duplicate. With no number stored, vendor and amount give it away; with 123 stored,
            // the number does.
            for (const auto &[stored, question] :
                 {std::pair{"NULL", "A document of this vendor with the same amount"}, {"'123'", "Document 123 of"}}) {
                db1->ExecuteCommand(QString("UPDATE AP_PENDING_DOCUMENT SET document_number = ") + stored);
                // No refuses to save the duplicate and leaves the voucher open, so the second
                // round can press F9 on the same form.
                Answer(mrNo);
                Press(Qt::Key_F9);
                EXPECT_TRUE(TakeMessages().contains(question));
            }
            // Leaving the filled voucher may raise a question too. Its message is dropped, because
            // the check after EditBatch expects none.
            Answer(mrNo);
            Press(Qt::Key_Escape);
            TakeMessages();
        });
        ClickMenu(preview, "Add Document");
        preview.SetModalResult(mrCancel);
    });
    EditBatch(bills);
    EXPECT_EQ(TakeMessages(), "");
    // 250 and not 500 shows that the refused duplicate wasn't stored. It is an ASSERT because the
    // steps after it make no sense with another amount.
    ASSERT_EQ(Value("SELECT SUM(Amount) FROM AP_PENDING_DOCUMENT_DETAIL"), "250.0000");
    Approve(bills);

    WhenModal([&](TForm &payments) {
        auto *grid = payments.Find<TJexGridSQL>("gridDocuments");
        EXPECT_EQ(grid->GetRowCount(), 0) << "nothing is due until a day is named";
        // The order counts: the first button brings the due documents into the grid, the ticks
        // choose among them, and only then is there a balance to fill in.
        Click(&payments, "btnLatest");
        grid->SetCheckbox(true, "Select");
        Click(&payments, "btnBalance");
        SavePicture(&payments, "ComputerPayments");
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadComputerPayments);
    EXPECT_EQ(TakeMessages(), "");
    const QString payments = Value("SELECT MAX(BatchKey) FROM Batch WHERE Type = 'AP-PAY-COMPUTER'");
    // What is applied to invoices must equal what the payments come to, so no part of a payment is
    // left without an invoice.
    EXPECT_EQ(Value("SELECT SUM(Amount) FROM AP_PENDING_APPLY WHERE batch_id = " + payments),
              Value("SELECT SUM(Amount) FROM AP_PENDING_DOCUMENT WHERE batch_id = " + payments));
    Approve(payments);

    // The printer dialog is replaced by a function that accepts at once and prints to a PDF file.
    // The rollback puts the former function back when the test ends, even if it ends early, so
    // other tests don't inherit it.
    const QScopedValueRollback paper(ChoosePrinter, std::function([&](QPrinter &printer, bool) {
                                         printer.setOutputFileName(FFolder.filePath("checks.pdf"));
                                         return true;
                                     }));
    WhenModal([&](TForm &print) {
        print.Find<TJexCombo>("pdcbCheckbook")->SelectCode("PAYROLL");
        Type(&print, "pdneStartingNumber", "901");
        print.Find<TJexCombo>("pdcbPrinter")->SetItems({"Office"});
        print.Find<TJexCombo>("pdcbPrinter")->SetItemIndex(0);
        ClickMenu(print, "Select All");
        SavePicture(&print, "PrintComputerChecks");
        WhenModal([&](TForm &report) { report.SetModalResult(mrCancel); });
        ClickMenu(print, "Preview"); // a look changes nothing
        EXPECT_EQ(Value("SELECT COUNT(*) FROM AP_PENDING_CHECK_NUMBERS"), "0");
        // Selection and starting number are given anew, so the second run doesn't depend on what
        // the first preview has left on the form.
        ClickMenu(print, "Select All");
        Type(&print, "pdneStartingNumber", "901");
        // Now the report is printed before it closes, and that brings up the confirmation. Both
        // handlers are registered before the click, since both forms come and go within it.
        WhenModal([&](TForm &report) {
            Press(Qt::Key_P, Qt::ControlModifier);
            report.SetModalResult(mrCancel);
        });
        WhenModal([&](TForm &confirm) {
            SavePicture(&confirm, "ConfirmChecks");
            Press(Qt::Key_F9);
        });
        ClickMenu(print, "Preview");
        print.SetModalResult(mrCancel);
    });
    OpenScreen(TLoader::LoadPrintComputerChecks);
    EXPECT_EQ(TakeMessages(), "");
    ExpectMoneyHolds(*db1);
    // The numbers are pending only between printing and confirming. Once the checks are confirmed
    // the table is empty again, and the register holds them instead.
    EXPECT_EQ(Value("SELECT COUNT(*) FROM AP_PENDING_CHECK_NUMBERS"), "0");
    EXPECT_EQ(Value("SELECT Status FROM Batch WHERE BatchKey = " + payments), "C");
    // The register keeps the number as text filled up with zeros to fifteen places, so 901 has to
    // be looked for in that form.
    EXPECT_EQ(Value("SELECT MIN(CheckNumber) FROM GL_CHECKBOOK_REGISTER WHERE BatchKey = " + payments),
              "000000000000901");
    // The invoice of 250 less the check of 250 leaves nothing open.
    EXPECT_EQ(Value("SELECT SUM(Balance) FROM AP_DOCUMENT WHERE BATCH_ID = " + bills), "0.0000");
}

TEST_F(Payments, AmountsAreTypedOneBelowTheOther)
{
    Books::Payable("AP-INVOICE", "INV", "250", "1/4/2027");
    Books::Payable("AP-INVOICE", "INV", "980", "1/5/2027");
    db1->ExecuteCommand("UPDATE AP_DOCUMENT SET due_date = document_date");
    WhenModal([&](TForm &payments) {
        Click(&payments, "btnLatest");
        auto *grid = payments.Find<TJexGridSQL>("gridDocuments");
        EXPECT_EQ(grid->GetRowCount(), 2);
        grid->SetRow(1);
        Type(&payments, "pdneApply", "100");
        Press(Qt::Key_Return);
        // These keys name no field and go wherever Return has put the cursor. They make 50 in the
        // row below; had the cursor stayed, the 100 would have been overwritten and one payment
        // would be missing.
        for (int key : {Qt::Key_5, Qt::Key_0, Qt::Key_Return})
            Press(key);
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadComputerPayments);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(db1->GetOneColumn("SELECT Amount FROM AP_PENDING_APPLY ORDER BY Amount", 1).join(' '),
              "-100.0000 -50.0000");
}

TEST_F(Payments, WhatIsPaidInTimeIsPaidLessItsDiscount)
{
    for (const char *amount : {"100", "200", "300"})
        Books::Payable("AP-INVOICE", "INV", amount, "1/4/2027");
    // Despite its name, discount_amount is what remains to be paid: 98, 196 and 294. The CASE has
    // no ELSE, so the invoice of 300 gets no discount date, and its 294 must never be used.
    db1->ExecuteCommand("UPDATE AP_DOCUMENT SET due_date = '2/3/2027', discount_amount = Amount * 0.98, "
                        "discount_date = CASE Amount WHEN 100 THEN '1/14/2027' WHEN 200 THEN '1/13/2027' END");
    WhenModal([&](TForm &payments) {
        Type(&payments, "pdeCheckDate", "01/13/2027");
        Click(&payments, "btnLatest");
        payments.Find<TJexGridSQL>("gridDocuments")->SetCheckbox(true, "Select");
        Click(&payments, "btnBalance");
        // On the 13th the first two may still be paid with 98 and 196. Moving the check to the
        // 14th must work the amounts out again: the last day still counts for the first, while the
        // second goes back to 200.
        Type(&payments, "pdeCheckDate", "01/14/2027"); // too late for the second one's
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadComputerPayments);
    EXPECT_EQ(TakeMessages(), "");
    EXPECT_EQ(db1->GetOneColumn("SELECT Amount FROM AP_PENDING_APPLY ORDER BY Amount DESC", 1).join(' '),
              "-98.0000 -200.0000 -300.0000");

    // The applied amounts are deleted so that the same three invoices can be paid a second time.
    // The discounts now ended with December, and one invoice is on hold.
    db1->ExecuteCommand("DELETE AP_PENDING_APPLY UPDATE AP_DOCUMENT SET discount_date = '12/31/2026' "
                        "UPDATE AP_DOCUMENT SET on_hold = 1 WHERE Amount = 300");
    WhenModal([&](TForm &payments) {
        payments.Find<TJexRadioButton>("pdrbSpecificVendor")->SetChecked(true);
        Type(&payments, "pdeVendorID", Value("SELECT MIN(Vendor_ID) FROM AP_DOCUMENT"));
        Click(&payments, "btnLatest");
        payments.Find<TJexGridSQL>("gridDocuments")->SetCheckbox(true, "Select");
        Click(&payments, "btnBalance");
        Answer(mrYes);
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadComputerPayments);
    // The whole text is compared, so the count is checked too: of the three ticked invoices, just
    // the one of 300 is on hold.
    EXPECT_EQ(TakeMessages(), "1 of these documents is on hold.\n\nPay all the same?");
    EXPECT_EQ(db1->GetOneColumn("SELECT Amount FROM AP_PENDING_APPLY ORDER BY Amount DESC", 1).join(' '),
              "-100.0000 -200.0000 -300.0000")
        << "today is too late for discounts";
}

// The last payday of December is imported in January, with what one employee has got back of an earlier one.
TEST_F(Payments, WhatWaitsSinceLastMonthIsOwedAndCreditsAreToldBeforeItIsPaid)
{
    const QString vendor = Value("SELECT MIN(Vendor_ID) FROM VendorAffiliated WHERE Classification = 'SUP'");
    // Only the deductions of the latest payday get a payee, which makes them the ones that can be
    // owed to a vendor.
    db1->ExecuteCommand(
        Sql("UPDATE D SET APVENDORKEY = ? FROM PRHistDed D JOIN PRHist H ON H.PRHistoryKey = D.PRHistoryKey "
            "WHERE D.DeductionKey = 'IL' AND H.IssueDate = (SELECT MAX(IssueDate) FROM PRHist)",
            vendor));
    // Read before the import, because what has been put on a bill no longer waits in
    // AP_OWED_DEDUCTION.
    const QString withheld = Value("SELECT SUM(Amount) FROM AP_OWED_DEDUCTION");
    WhenModal([](TForm &import) {
        import.Find<TJexCombo>("pdcbTaxGroup")->SelectCode("LARK");
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadImportDeductions);
    const QString bills = Value("SELECT MAX(BatchKey) FROM Batch WHERE Type = 'AP-INVOICE'");
    EXPECT_EQ(Value("SELECT SUM(Amount) FROM AP_PENDING_DOCUMENT WHERE batch_id = " + bills), withheld);
    Approve(bills);

    Books::Payable("AP-INVOICE", "CRM", "-20", "1/1/2027");
    WhenModal([this](TForm &payments) {
        Click(&payments, "btnLatest");
        payments.Find<TJexGridSQL>("gridDocuments")->SetCheckbox(true, "Select");
        Click(&payments, "btnBalance");
        // No must store nothing and keep the form open with its ticks, so that the same payment
        // can be tried again with Yes.
        Answer(mrNo);
        Press(Qt::Key_F9);
        EXPECT_TRUE(TakeMessages().contains("credits that pay nothing yet"));
        EXPECT_EQ(Value("SELECT COUNT(*) FROM AP_PENDING_APPLY"), "0");
        Answer(mrYes);
        Press(Qt::Key_F9);
    });
    OpenScreen(TLoader::LoadComputerPayments);
    // Payments are stored as negative amounts, hence the minus. The total is the full sum withheld
    // and not 20 less, so the credit was told to the clerk but not taken off.
    EXPECT_EQ(Value("SELECT -SUM(Amount) FROM AP_PENDING_APPLY"), withheld);
}

// The voucher of a court is void since, and a deduction has got its payee only now. Both wait for longer than a month.
// What the clerk has paid otherwise isn't asked about again, unless he chooses its days.
TEST_F(Payments, WhatIsLeftFromLongAgoIsOwed)
{
    // The payee is given as the name of an SQL function: MIN takes the vendor with the lowest key
    // and MAX the one with the highest. Two employees can thus be given different payees.
    const auto withhold = [](const char *employee, const char *payee) {
        db1->ExecuteCommand(QString("UPDATE D SET APVENDORKEY = (SELECT %1(Vendor_ID) FROM VendorAffiliated) "
                                    "FROM PRHistDed D JOIN PRHist H ON H.PRHistoryKey = D.PRHistoryKey "
                                    "WHERE D.DeductionKey = 'IL' AND H.EmployeeKey = '%2'")
                                .arg(payee, employee));
    };
    // Runs the import once with the given answer and returns what the screen has said. Unless told
    // otherwise, the range begins on 25 December, so the deductions of November and early December
    // lie before it.
    const auto import = [this](int answer, QDate first = {2026, 12, 25}) {
        Answer(answer);
        WhenModal([&](TForm &import) {
            import.Find<TJexCombo>("pdcbTaxGroup")->SelectCode("LARK");
            import.Find<TDateRange>("DateRange")->SetRange(first, QDate(2027, 1, 31));
            Press(Qt::Key_F9);
            // After Cancel the import hasn't run and the form is still open. Escape closes it, or
            // OpenScreen would not come back.
            if (answer == mrCancel)
                Press(Qt::Key_Escape);
        });
        OpenScreen(TLoader::LoadImportDeductions);
        return TakeMessages();
    };
    withhold("00000001", "MIN");
    Approve(Value("EXECUTE AP_IMPORT_DEDUCTIONS 'November', 'LARK', 'V', '11/1/2026', '12/11/2026'"));
    // Voiding the bill makes its deductions owed again. Both statements go in one command because
    // a T-SQL variable lives no longer than its batch.
    db1->ExecuteCommand("DECLARE @bill int SELECT @bill = MAX(document_id) FROM AP_DOCUMENT "
                        "EXECUTE AP_DOCUMENT_VOID @bill, '1/1/2027'");
    const QString owed = Value("SELECT SUM(Amount) FROM AP_OWED_DEDUCTION");
    EXPECT_TRUE(import(mrYes).contains("withheld before this date range"));
    // With Yes the older deductions come along, so the bills reach the full amount owed although
    // the range starts much later.
    EXPECT_EQ(Value("SELECT SUM(Amount) FROM AP_PENDING_DOCUMENT"), owed);

    withhold("00000002", "MAX");
    // The first two are queries to be run again later, while the last two are amounts fixed now,
    // before an import changes them. The limit of 25 December matches the first day the import
    // uses by default.
    const QString waits = "SELECT SUM(Amount) FROM AP_OWED_DEDUCTION WHERE IsPaidOtherwise = 0",
                  bill = "SELECT TOP 1 Amount FROM AP_PENDING_DOCUMENT ORDER BY document_id DESC", all = Value(waits),
                  recent = Value(waits + " AND EventDate >= '12/25/2026'");
    import(mrCancel);
    // Cancel decides nothing: no deduction is billed, and none is marked as paid otherwise.
    EXPECT_EQ(Value(waits), all);
    EXPECT_TRUE(import(mrNo).contains("withheld before this date range"));
    EXPECT_EQ(Value(bill), recent);
    // After No, the recent deductions are on a bill and the older ones count as paid otherwise, so
    // nothing waits any more.
    EXPECT_EQ(Value(waits), "0.0000");
    // Without the condition on IsPaidOtherwise, the sum shows what No has set aside. It is read
    // before the next import puts it on a bill.
    const QString paid = Value("SELECT SUM(Amount) FROM AP_OWED_DEDUCTION");
    // Starting on 1 November, the range now covers those days itself. The clerk is asked once
    // more, and his Yes bills exactly what had been set aside.
    EXPECT_TRUE(import(mrYes, {2026, 11, 1}).contains("counts as paid in another way"));
    EXPECT_EQ(Value(bill), paid);
}
} // namespace
