// What the ledger's screens share.
#include "ledger/ledger.h"

#include "controls/fields/JexGLAccountCombo.h"
#include "controls/layout/Page.h"
#include "foundation/database/SqlText.h"
#include "ledger/Accounts.h"
#include "ledger/Books.h"
#include "ledger/CheckbookCategories.h"
#include "ledger/DiscountTerms.h"
#include "ledger/GLAccountOverride.h"
#include "ledger/GLAccountSearch.h"
#include "ledger/Periods.h"
#include "support/AgencyTest.h"

namespace
{
class Ledger : public AgencyTest
{
};

TEST_F(Ledger, DiscountTermsGiveDueDateAndDiscount)
{
    const QDate march1(2026, 3, 1);
    const auto standard = [](int netDays, const char *percent, int days) {
        return TAPDiscountTerm{
            .NetDays = netDays, .DiscountPercent = *Decimal::FromText(percent), .DiscountDays = days};
    };
    const auto monthly = [](int day, int grace) {
        return TAPDiscountTerm{
            .Calculation = TAPDiscountTerm::DateDependentTerms, .NetDayOfMonth = day, .NetDayOfMonthGrace = grace};
    };
    const struct {
        TAPDiscountTerm Term;
        QDate Document, Due, Discount;
        const char *ToPay;
    } cases[] = {
        {standard(30, "2", 10), march1, {2026, 3, 31}, {2026, 3, 11}, "980.00"},
        {standard(30, "2", 30), march1, {2026, 3, 31}, {2026, 3, 31}, "980.00"},
        {standard(30, "2", 31), march1, {2026, 3, 31}, {2026, 3, 31}, "1000.00"},
        {standard(0, "2", 10), march1, march1, march1, "1000.00"},
        {monthly(10, 5), {2026, 1, 4}, {2026, 1, 10}, {2026, 1, 10}, "1000.00"},
        {monthly(10, 5), {2026, 1, 5}, {2026, 2, 10}, {2026, 2, 10}, "1000.00"},
        {monthly(10, 5), {2026, 12, 12}, {2027, 1, 10}, {2027, 1, 10}, "1000.00"},
        {monthly(31, 0), {2026, 1, 31}, {2026, 2, 28}, {2026, 2, 28}, "1000.00"},
        {monthly(31, 0), {2026, 4, 30}, {2026, 5, 31}, {2026, 5, 31}, "1000.00"},
    };
    for (const auto &[term, document, due, discount, toPay] : cases) {
        const auto payment = term.Apply(document, 1000);
        EXPECT_EQ(payment.DueDate, due) << document.toString().toStdString();
        EXPECT_EQ(payment.DiscountDate, discount);
        EXPECT_EQ(payment.DiscountAmount.ToString(), QString(toPay));
    }
}

TEST_F(Ledger, ListsAreReadFromTheDatabase)
{
    TGLBranchList branches;
    branches.ReadFromDatabase(*db1);
    const TGLBranch first = branches.Branches().at(0);
    EXPECT_EQ(branches.BranchByID(first.BranchID.toLower() + " - any name")->BranchName, first.BranchName);
    EXPECT_EQ(branches.BranchByID("none"), nullptr);

    db1->ExecuteCommand("INSERT INTO GL_CHECKBOOK_CATEGORY (Description, Account) VALUES ('BAI later', 1010)");
    TGLCheckbookCategoryList categories;
    categories.ReadFromDatabase(*db1);
    EXPECT_EQ(categories.CategoryByName("bai transfer in 275")->BAITransactionCode(), 275);
    EXPECT_EQ(categories.CategoryByName("BAI later")->BAITransactionCode(), std::nullopt);
    EXPECT_EQ(categories.CategoryByName("Transfer")->BAITransactionCode(), std::nullopt);

    db1->ExecuteCommand("UPDATE AP_DOCUMENT SET discount_terms = NULL "
                        "UPDATE VendorAffiliated SET discount_terms = NULL DELETE AP_DISCOUNT_TERMS "
                        "INSERT INTO AP_DISCOUNT_TERMS (Code, Description, discount_percent, discount_days) "
                        "VALUES ('N', 'Net', 0, 0), ('2', 'Two', 2.125, 10)");
    TAPDiscountTermsList terms;
    terms.ReadFromDatabase(*db1);
    EXPECT_EQ(terms.Terms().at(0).Text, u"2 - Two");
    EXPECT_EQ(terms.DiscountTermByCode("2 - Two")->Apply({2026, 3, 1}, 100).DiscountAmount.ToString(), u"97.87");

    const TGLAccount account{"1200", "Assets", "Cash in bank operating"};
    EXPECT_EQ(account.ListItem(6, 10, 8), u"  1200   Cash in ba   Assets  ");
    EXPECT_EQ((TGLPeriod{.StartDate = {2026, 1, 1}, .EndDate = {2026, 1, 31}}.NumDaysInPeriod()), 31);
    EXPECT_EQ((TGLPeriod{.StartDate = {2026, 1, 2}, .EndDate = {2025, 1, 1}}.NumDaysInPeriod()), 0);
}

// What is written by hand in a checkbook, a loan or money for the other company, leaves the accounts alone that other
// books agree with.
TEST_F(Ledger, CheckbookCategoriesAreNoAccountsOfOtherBooks)
{
    EXPECT_EQ(db1->GetOneColumn("SELECT C.Description FROM GL_CHECKBOOK_CATEGORY C "
                                "JOIN GL_POSTING_DEFAULT P ON P.Account = C.Account WHERE P.posting_id IN "
                                "('AR-RECEIVABLE', 'AR-UNDEPOSITED', 'AP-PAYABLE', 'PR-WAGES-CR')",
                                1),
              QStringList());
}

// An import reckons them in the database, a clerk's voucher on its screen.
TEST_F(Ledger, TermsMeanTheSameForEveryInvoice)
{
    db1->ExecuteCommand("INSERT INTO AP_DISCOUNT_TERMS (Code, Description, Calculation, net_days, net_dom, "
                        "net_dom_grace, discount_percent, discount_days) "
                        "VALUES ('T1', '', 1, 30, 0, 0, 2, 10), ('T2', '', 1, 5, 0, 0, 2, 10), "
                        "('T3', '', 2, 0, 10, 3, 1.5, 4), ('T4', '', 2, 0, 31, 0, 0, 0), ('T5', '', 1, 0, 0, 0, 2, 1)");
    TAPDiscountTermsList terms;
    terms.ReadFromDatabase(*db1);
    for (const char *code : {"T1", "T2", "T3", "T4", "T5"})
        for (const QDate date : {QDate(2027, 1, 5), QDate(2027, 1, 8), QDate(2027, 1, 31), QDate(2028, 2, 29)}) {
            const auto payment = terms.DiscountTermByCode(code)->Apply(date, 250);
            EXPECT_EQ(db1->GetArrayString(Sql("SELECT CONVERT(nvarchar(10), due_date, 120), "
                                              "CONVERT(nvarchar(10), discount_date, 120), discount_amount "
                                              "FROM dbo.AP_TERMS(?, ?, 250)",
                                              code, date)),
                      (QStringList{payment.DueDate.toString(Qt::ISODate), payment.DiscountDate.toString(Qt::ISODate),
                                   payment.DiscountAmount.ToString(4)}))
                << code << ' ' << qPrintable(date.toString());
        }
}

TEST_F(Ledger, DepartmentsAreMergedUnlessPosted)
{
    db1->ExecuteCommand("DELETE GL_TRANSACTION DELETE GL_PENDING_TRANSACTION");
    const QStringList used = db1->GetArrayString("SELECT TOP 1 department, branch_id FROM CFG_BranchProfile");
    const int department = used[0].toInt();
    db1->ExecuteCommand("INSERT INTO GL_DEPARTMENT (Department, Description) VALUES (777, 'New')");
    const auto uses = RemapDepartment(*db1, department);
    ASSERT_TRUE(uses);
    EXPECT_GT(*uses, 0);
    EXPECT_EQ(RemapDepartment(*db1, department, 778), std::nullopt);
    EXPECT_TRUE(TakeShown().contains("Department code 778 has not been defined"));
    EXPECT_EQ(RemapDepartment(*db1, department, 777), uses);
    EXPECT_EQ(RemapDepartment(*db1, department), 0);
    EXPECT_EQ(db1->ExecuteCommand(Sql("SELECT department FROM CFG_BranchProfile WHERE branch_id = ?", used[1])),
              u"777");

    db1->ExecuteCommand("INSERT INTO GL_PENDING_TRANSACTION (journal_id, Department) VALUES (1, 777)");
    EXPECT_EQ(RemapDepartment(*db1, 777), std::nullopt);
    EXPECT_TRUE(TakeShown().contains("There is 1 transaction using department code 777"));
}

TEST_F(Ledger, AccountsAreSearched)
{
    const auto search = [this](const std::function<void(TfrmGLAccountSearch &)> &work) {
        WhenModal([&](TForm &form) { work(dynamic_cast<TfrmGLAccountSearch &>(form)); });
        return SearchGLAccount();
    };
    EXPECT_EQ(search([&](TfrmGLAccountSearch &dialog) {
                  EXPECT_FALSE(dialog.bOK->isEnabled());
                  Type(&dialog, "cbSearchFor", "workers'");
                  Press(Qt::Key_Return);
                  EXPECT_EQ(dialog.StatusBar1->Text(), u"2  Accounts  Found");
                  Press(Qt::Key_Down);
                  SavePicture(&dialog, "glaccountsearch");
                  EXPECT_EQ(LayoutFaults(&dialog), u"");
                  Press(Qt::Key_Return);
              }),
              u"5200 - Workers' compensation");
    EXPECT_EQ(search([&](TfrmGLAccountSearch &dialog) {
                  dialog.rbNumber->SetChecked(true);
                  Type(&dialog, "cbSearchFor", "12");
                  Press(Qt::Key_Return);
                  EXPECT_EQ(dialog.lbResults->count(), 1);
                  Type(&dialog, "cbSearchFor", "");
                  Press(Qt::Key_Return);
                  Type(&dialog, "cbFind", "WAGES");
                  Press(Qt::Key_Return);
                  EXPECT_TRUE(dialog.lbResults->currentItem()->text().startsWith("2100 "));
                  Click(&dialog, "bNext");
                  Click(&dialog, "bNext"); // round
                  EXPECT_TRUE(dialog.lbResults->currentItem()->text().startsWith("2100 "));
                  dialog.cbRecentAccounts->SetFocus();
                  Press(Qt::Key_Down);
                  EXPECT_EQ(dialog.lbResults->currentRow(), -1);
                  Click(&dialog, "bOK");
              }),
              u"5200 - Workers' compensation");
    EXPECT_EQ(search([&](TfrmGLAccountSearch &dialog) { Click(&dialog, "bClear"); }), QString());
    EXPECT_EQ(search([&](TfrmGLAccountSearch &) { Press(Qt::Key_Escape); }), std::nullopt);
}

class LedgerAtNewYear : AtNewYear, public Ledger
{
};

// Whichever book comes first: wages and bills have other accounts by the time the second one does.
TEST_F(LedgerAtNewYear, WhatIsPaidLeavesTheAccountWhereItStood)
{
    const auto prepare = [](const char *book, const char *from, const char *to) {
        EXPECT_NE(db1->ExecuteCommand(Sql("EXEC ? '(ALL)', ?, ?", SqlName(book), from, to)), "");
    };
    for (const auto &[billed, paid] : {std::pair{"12/1/2026", "12/21/2026"}, {"12/21/2026", "12/10/2026"}}) {
        Books::Payable("AP-INVOICE", "INV", "500", billed);
        db1->ExecuteCommand(Sql(
            "DECLARE @batch int EXEC BATCH_ADD_OUTPUT NULL, 'AP-PAY-MANUAL', 'Paid', @batch OUTPUT "
            "INSERT INTO AP_PENDING_DOCUMENT (batch_id, Vendor_ID, document_type, document_date, Amount, TAX_GROUP, "
            "branch_id, pay_checkbook) SELECT @batch, Vendor_ID, 'PYM', ?, -Balance, TAX_GROUP, branch_id, "
            "'OPERATING' FROM AP_DOCUMENT WHERE Balance > 0 INSERT INTO AP_PENDING_APPLY (batch_id, document_id, "
            "applied_date, applied_document_id, Amount) SELECT @batch, SCOPE_IDENTITY(), ?, document_id, -Balance "
            "FROM AP_DOCUMENT WHERE Balance > 0 EXEC AP_BATCH_APPROVE @batch",
            paid, paid));
    }
    for (const char *book : {"GL_BATCH_PREPARE_PR", "GL_BATCH_PREPARE_AP"})
        prepare(book, "11/1/2026", "12/4/2026");
    prepare("GL_BATCH_PREPARE_CM", "12/5/2026", "12/18/2026");
    db1->ExecuteCommand(
        "INSERT GL_ACCOUNT (Account, Description, Category, Active) SELECT Account + 5, 'New', Category, "
        "1 FROM GL_ACCOUNT WHERE Account IN (2000, 2100) "
        "INSERT GL_POSTING_EXCEPTION (PRTaxGroupKey, Branch, old_account, new_account) "
        "SELECT PRTaxGroupKey, Branch_ID, Account - 5, Account FROM CFG_BranchProfile "
        "CROSS JOIN GL_ACCOUNT WHERE Description = 'New'");
    for (const char *book :
         {"GL_BATCH_PREPARE_CM", "GL_BATCH_PREPARE_PR", "GL_BATCH_PREPARE_AR", "GL_BATCH_PREPARE_AP"})
        prepare(book, "11/1/2026", "12/31/2026");
    EXPECT_EQ(db1->GetOneColumn("SELECT Account FROM GL_PENDING_TRANSACTION WHERE Account BETWEEN 2000 AND 2105 "
                                "GROUP BY Account HAVING SUM(dr_amount) <> SUM(cr_amount)",
                                1),
              QStringList());
    ExpectMoneyHolds(*db1);
}

// A posting's account on a screen: by default, overridden, and by default again.
TEST_F(Ledger, DefaultAccountsAreOverridden)
{
    auto *form = new TForm;
    auto *account = form->Own<TJexGLAccountCombo>("cbAccount");
    Page page(form);
    page.Add(account, "Account", "Account");
    FinishMaking(form);
    account->SetDatabase(db1);
    account->FillCombo();
    account->SetPostingID("CM-CHECKING");
    form->Show();
    SavePicture(form, "glaccount-default");
    EXPECT_EQ(account->GetDefaultCode(), u"1000");

    WhenModal([&](TForm &dialog) {
        const auto *chosen = dialog.Find<TJexCombo>("cbAccount");
        EXPECT_EQ(chosen->GetEditText(), u"1000 - Checking");
        WhenModal([&](TForm &) {
            Type(OpenForms().back(), "cbSearchFor", "rent");
            Press(Qt::Key_Return);
            Press(Qt::Key_Return);
        });
        Press(Qt::Key_F2);
        EXPECT_EQ(chosen->GetEditText(), u"6100 - Rent");
        SavePicture(&dialog, "glaccountoverride");
        EXPECT_EQ(LayoutFaults(&dialog), u"");
        Press(Qt::Key_F9);
    });
    Click(account->DefaultLabel());
    EXPECT_EQ(account->GetSQLText(), u"6100");
    SavePicture(form, "glaccount-overridden");

    WhenModal([&](TForm &dialog) {
        Click(&dialog, "lblDefaultAccount");
        Press(Qt::Key_F9);
    });
    account->SetFocus();
    Press(Qt::Key_F2);
    EXPECT_EQ(account->GetSQLText(), u"NULL");
    EXPECT_TRUE(account->DefaultLabel()->isVisible());
}
} // namespace
